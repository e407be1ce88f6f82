import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { useKeyboardShown } from '@/design/scroll/KeyboardLift';
import { keepFocus } from '@/platform/keys/keyboard';
import { useStore } from '@/store';
import { EmojiTab } from '../emoji/EmojiTab';
import { EXPRESSION } from '../expressionSizes';
import { GiphyTab } from './GiphyTab';
import { panelHeight } from './panelHeight';
import { PanelRoom } from './PanelRoom';
import { type PanelTab, PanelTabs } from './PanelTabs';
import { sendGif, sendGiphySticker, sendPackSticker, sendTraySticker } from './sending';
import { StickerRefused } from './stickerImage';
import { StickersTab } from './StickersTab';

type Props = {
  roomId: string;
  /** The user's membership of the room. Nothing is sent without it. */
  memberId: string | null;
  /** What stays free below, in place of the safe area. */
  bottom?: number;
  /** How much of what the field above keeps free at its own foot is the panel's. */
  overlap?: number;
  /** Turned on, it goes down and then tells `onLeft`. */
  leaving?: boolean;
  onLeft?: () => void;
  onEmoji: (emoji: string) => void;
  onBackspace: () => void;
  /** Whether the keyboard that shows is for the panel itself. */
  onSearching: (on: boolean) => void;
  /** Something is on its way to the room. */
  onSent: () => void;
};

/** Emoji for the text being written, and stickers and GIFs that are sent at once. It takes the keyboard's place. */
export function ExpressionPanel({ roomId, memberId, bottom, overlap = 0, leaving = false, onLeft, ...hears }: Props) {
  const { onEmoji, onBackspace, onSearching, onSent } = hears;
  const { c } = useTheme();
  const { page } = useDev2(); // the chat's own
  const insets = useSafeAreaInsets();
  const atRest = useStore(panelHeight);
  const [tab, setTab] = useState<PanelTab>('emoji');
  const [problem, setProblem] = useFailure();
  const [isSearching, setSearching] = useState(false);
  const isTyping = useKeyboardShown();
  const free = bottom ?? insets.bottom;
  const isLow = isSearching && isTyping;
  const height = isLow ? EXPRESSION.searchHeight : atRest;

  function searching(on: boolean) {
    setSearching(on);
    onSearching(on);
  }

  async function send(what: 'sticker' | 'GIF', run: (memberId: string) => Promise<void>) {
    if (!memberId) return;
    setProblem(null);
    onSent();
    try {
      await run(memberId);
    } catch (error) {
      report(error, `expressions.send.${what}`);
      const why = error instanceof StickerRefused ? error.message : `Your ${what} wasn't sent. Try again.`;
      setProblem(humanError(error, why));
    }
  }

  const body = { height: height - control.touchMin, onSearching: searching };
  return (
    <PanelRoom
      height={atRest + free}
      least={isLow ? height + free : overlap}
      overlap={overlap}
      colour={page}
      leaving={leaving}
      onLeft={() => onLeft?.()}
    >
      <View {...keepFocus} style={[styles.panel, { height: height + free, borderColor: c.rule }]}>
        <PanelTabs value={tab} onChange={setTab} />
        {problem && (
          <Text variant="micro" color={c.rust} accessibilityLiveRegion="assertive" style={styles.problem}>
            {problem}
          </Text>
        )}
        {tab === 'emoji' && <EmojiTab {...body} onEmoji={onEmoji} onBackspace={onBackspace} />}
        {tab === 'stickers' && (
          <StickersTab
            {...body}
            onPack={(pack, id) => void send('sticker', (member) => sendPackSticker(roomId, member, pack, id))}
            onTray={(item) => void send('sticker', (member) => sendTraySticker(roomId, member, item))}
            onGiphy={(gif) => void send('sticker', (member) => sendGiphySticker(roomId, member, gif))}
          />
        )}
        {tab === 'gifs' && (
          <GiphyTab
            {...body}
            kind="gifs"
            onPick={(gif) => void send('GIF', (member) => sendGif(roomId, member, gif))}
          />
        )}
      </View>
    </PanelRoom>
  );
}

const styles = StyleSheet.create({
  panel: { borderTopWidth: control.hairline },
  problem: { paddingHorizontal: space.gutter, paddingVertical: space[2], textAlign: 'center' },
});
