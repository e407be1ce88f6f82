/*
 * Lays the full emoji list in a sheet over the screen and passes on a picked emoji when
 * isReactionEmoji accepts it; a keycap such as 1️⃣ never reaches onPick. Picking closes nothing
 * here: that is left to whoever passes onPick.
 */
import { Sheet } from '@/ui/dev2/Sheet';
import { OverScreen } from '@/ui/parts/OverScreen';
import { EmojiTab } from '../emoji/EmojiTab';
import { isReactionEmoji } from './reaction';

const TITLE = 'React';
const HEIGHT = 340;

type Props = { onPick: (emoji: string) => void; onClose: () => void };

/** Any emoji as a reaction. Those that can't be one do nothing. */
export function ReactionPicker({ onPick, onClose }: Props) {
  return (
    <OverScreen label={TITLE} fades={false} onClose={onClose}>
      <Sheet title={TITLE} onClose={onClose}>
        <EmojiTab
          height={HEIGHT}
          onEmoji={(emoji) => isReactionEmoji(emoji) && onPick(emoji)}
          onBackspace={() => {}}
          onSearching={() => {}}
        />
      </Sheet>
    </OverScreen>
  );
}
