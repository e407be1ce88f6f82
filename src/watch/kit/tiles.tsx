/*
 * Draws two kinds of tile that stand side by side in a row, one to press and one to read. Both
 * build on the same base style, which divides the row evenly, and take their ground and edge from
 * the theme.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { CountRoll } from '@/design/motion/CountRoll';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { edged } from '@/ui/dev2/buttonLook';
import { TileButton } from '@/ui/parts/TileButton';

type ControlProps = {
  /**
   * Called with the theme's body colour, so that icon and label match; an icon that colours itself
   * may ignore it.
   */
  icon: (colour: string) => ReactNode;
  label: string;
  onPress: () => void;
  disabled?: boolean;
};

/** One of a row of controls, which share its width. */
export function ControlTile({ icon, ...control }: ControlProps) {
  const { raised, hair, body } = useDev2();
  const box = [styles.tile, styles.control, edged(raised, hair.base)];
  return (
    <TileButton {...control} look={{ box, well: styles.glyph, text: { s: 'meta', color: body } }}>
      {icon(body)}
    </TileButton>
  );
}

/**
 * `figure` is a string, so any formatting is done by the caller. It is spoken together with the
 * label as one phrase, such as "12 watched together".
 */
type StatProps = { figure: string; label: string };

/** How much there is of something, in a row with others. */
export function WatchStat({ figure, label }: StatProps) {
  const { raised, hair, muted } = useDev2();
  return (
    <View
      accessible
      role="group"
      accessibilityLabel={`${figure} ${label}`}
      style={[styles.tile, styles.stat, edged(raised, hair.base)]}
    >
      <CountRoll value={figure} s="figure.sm" />
      <DText s="small" color={muted} style={styles.centred}>
        {label}
      </DText>
    </View>
  );
}

/**
 * `flex: 1` with `minWidth: 0` keeps the shares equal: a long label has to wrap and cannot widen
 * its tile.
 */
const styles = StyleSheet.create({
  tile: { flex: 1, minWidth: 0, alignItems: 'center', borderRadius: radius.md },
  control: {
    minHeight: 62,
    gap: space.g4,
    paddingVertical: space.g10,
    paddingHorizontal: space.g4,
  },
  glyph: { height: 20 }, // those of a row stand in line, however long their labels
  stat: { gap: space.g2, paddingVertical: space.g12, paddingHorizontal: space.g6 },
  centred: { textAlign: 'center' },
});
