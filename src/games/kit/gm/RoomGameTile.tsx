/*
 * Draws the game tiles of a room, the wrapping row that holds them, and the words of the card
 * above. Colours come straight from the theme and not from the game look. A tile that waits for
 * the user swaps its ground, edge, icon and detail colours together, all from the one `hot` flag.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { useRoomyLine } from '@/design/type/useRoomyLine';
import { edged } from '@/ui/dev2/buttonLook';
import { GText } from '../look/GText';

/**
 * Title and detail are also what is spoken, as "Connect four. Start a game", unless
 * `accessibilityLabel` replaces both. It should then carry the state too, since `hot` is shown by
 * colour alone.
 */
type TileProps = {
  /** Draws the icon in the colour that it gets. */
  icon: (color: string) => ReactNode;
  title: string;
  detail: string;
  /** A game of this kind waits for the user. */
  hot?: boolean;
  onPress?: () => void;
  accessibilityLabel?: string;
};

/** A game in a couple's room. */
export function RoomGameTile({ icon, title, detail, hot = false, onPress, accessibilityLabel }: TileProps) {
  const p = useDev2();
  const lines = useRoomyLine();
  // Used for the icon of a quiet tile and the detail of a hot one. A hot tile's icon lies on the
  // accent itself and takes `onAccent`.
  const ink = p.theme === 'light' ? p.accent.text : p.accent.base; // on a light tile the accent itself is too pale
  return (
    <Press
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? `${title}. ${detail}`}
      style={[styles.tile, hot ? edged(p.chip, p.hair.strong) : edged(p.raised, p.hair.base)]}
    >
      <View style={[styles.icon, { backgroundColor: hot ? p.accent.base : p.pageDeep }]}>
        {icon(hot ? p.onAccent : ink)}
      </View>
      <View style={styles.words}>
        <GText size={14} weight="600" color={p.text} numberOfLines={lines}>
          {title}
        </GText>
        <GText size={11.5} color={hot ? ink : p.muted} numberOfLines={lines}>
          {detail}
        </GText>
      </View>
    </Press>
  );
}

/** Two tiles to a row. */
export const RoomGameTiles = ({ children }: { children: ReactNode }) => <View style={styles.tiles}>{children}</View>;

/**
 * `line` is left out when missing or empty, and its gap goes with it.
 */
type HeroProps = { kicker: string; title: string; line?: string };

/** The words of the card above the tiles. */
export function RoomHeroText({ kicker, title, line }: HeroProps) {
  const { kickerInk, text, body } = useDev2();
  return (
    <View style={styles.hero}>
      <GText size={10} ls={1.4} upper color={kickerInk}>
        {kicker}
      </GText>
      <GText size={22} lh={28} weight="600" color={text}>
        {title}
      </GText>
      {line ? (
        <GText size={13} lh={18} color={body}>
          {line}
        </GText>
      ) : null}
    </View>
  );
}

/**
 * Two tiles of 47% and the gap fit in a row, a third doesn't: in 340 they take 159.8 each plus 10,
 * or 329.6, and `flexGrow` shares out the other 10.4. A last tile alone in its row grows to the
 * full width.
 */
const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: { flexGrow: 1, flexBasis: '47%', minWidth: 0, gap: 12, padding: 14, borderRadius: 22 },
  icon: { width: 36, height: 36, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  words: { gap: 2 },
  hero: { gap: 4 },
});
