/*
 * Draws a feeling as a tile with a dot above its label, growing to an equal share of its row. The
 * word alone decides the colours, while the label is what is shown and spoken. The tile doesn't
 * remember being picked; the caller passes that in.
 */
import { StyleSheet, View } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { feelingColour } from '@/design/tokens/dev2People';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { pickedState } from '@/platform/keys/pickedState';
import { PICKED_EDGE, type FeelingProps } from './FeelingChip';

/** A feeling to pick among tiles that share a row. */
export function FeelingTile({ word, label = word, picked = false, onPress }: FeelingProps) {
  const p = useDev2();
  const { dot, bg, fg } = feelingColour(word, p.theme);
  // The dot has the feeling's colour in both states. Ground, edge and text take it on only when
  // picked and otherwise come from the palette, so an idle row stays calm.
  return (
    <Press
      onPress={onPress}
      popOn={picked}
      accessibilityRole="button"
      accessibilityLabel={label}
      {...pickedState(picked)}
      style={[
        styles.tile,
        picked
          ? { backgroundColor: bg, borderWidth: PICKED_EDGE, borderColor: dot }
          : { backgroundColor: p.field, borderWidth: 1, borderColor: p.over(0.08) },
      ]}
    >
      <View style={[styles.dot, { backgroundColor: dot }]} />
      <DText
        s="small"
        weight={picked ? '600' : '400'}
        color={picked ? fg : p.body}
        numberOfLines={1}
        style={styles.tileLabel}
      >
        {label}
      </DText>
    </Press>
  );
}

/**
 * The label is held to the tile's width, so that a long one is cut off on its single line.
 */
const styles = StyleSheet.create({
  tile: {
    flex: 1,
    minHeight: 72,
    paddingVertical: 12,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
  },
  dot: { width: 16, height: 16, borderRadius: 8 },
  tileLabel: { maxWidth: '100%', paddingHorizontal: 2 },
});
