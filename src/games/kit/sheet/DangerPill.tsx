/*
 * Draws a PillButton in the fixed danger colours of DEV2_TRIVIA, whatever the theme; size and
 * weight shape its text, and the caller's onPress does the work.
 */
import { DEV2_TRIVIA } from '@/design/tokens/gameColours';
import { PillButton } from '@/ui/parts/PillButton';
import { pillText } from '../look/pillText';

type Props = { label: string; onPress: () => void; size: number; weight: string };

/** Ends or leaves a game. */
export function DangerPill({ label, onPress, size, weight }: Props) {
  const box = { backgroundColor: DEV2_TRIVIA.danger };
  return (
    <PillButton look={{ box, text: pillText(size, weight), ink: DEV2_TRIVIA.ink }} label={label} onPress={onPress} />
  );
}
