/*
 * Lays out a row of equal buttons, each with an icon over the label it is given, and reports
 * presses through the handler that comes with it. One look, taken from the theme, is shared by the
 * whole row, so tiles differ only in icon, label and handler.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { edged } from '@/ui/dev2/buttonLook';
import type { Icon } from '@/ui/icon';
import { TileButton } from '@/ui/parts/TileButton';

/**
 * The label also serves as the React key, so two tiles in one list must not share it.
 */
type Tile = { label: string; icon: Icon; onPress: () => void };

/** Ways to other people, side by side. */
export function ActionTiles({ tiles }: { tiles: readonly Tile[] }) {
  const { raised, hair, accent } = useDev2();
  const text = { s: 'chip', numberOfLines: 1, maxFontSizeMultiplier: 1.2 } as const;
  const look = { box: [styles.tile, edged(raised, hair.base)], text };
  return (
    <View style={styles.row}>
      {tiles.map(({ icon: Glyph, ...tile }) => (
        <TileButton key={tile.label} {...tile} look={look}>
          <Glyph size={20} strokeWidth={1.7} color={accent.text} />
        </TileButton>
      ))}
    </View>
  );
}

/**
 * With `flex: 1` and `minWidth: 0` the tiles split the width evenly, and a long label is cut
 * instead of widening its own tile.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.g10 },
  tile: {
    flex: 1,
    minWidth: 0,
    gap: space.g8,
    paddingVertical: space.g14,
    paddingHorizontal: space.g4,
    borderRadius: radius.md,
  },
});
