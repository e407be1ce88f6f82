/*
 * Lays cells of equal width in a row over a coloured ground, and a gap of 1 lets that ground
 * through between them. Each cell rolls its figure with CountRoll and is read out as a single
 * group.
 */
import { StyleSheet, View } from 'react-native';
import { CountRoll } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { shadow } from '@/design/tokens/dev2Shadows';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';

/**
 * `label` is also the React key of the cell, so no two cells of a strip may share one.
 */
type Cell = { value: string; label: string; accent?: boolean };

/** Figures side by side. */
export function StatStrip({ cells }: { cells: readonly Cell[] }) {
  const palette = useDev2();
  // The palette's accent is renamed because each cell has an `accent` of its own, which is a yes
  // or no.
  const { hair, raised, accent: ink, text, muted } = palette;
  // A cell with value 3 and label friends is spoken as "3 friends". The rolling figure is hidden
  // from screen readers, since the group's label already says it.
  return (
    <View style={[styles.strip, { backgroundColor: hair.base, boxShadow: shadow.edge(palette) }]}>
      {cells.map(({ value, label, accent = false }) => (
        <View
          key={label}
          accessible
          role="group"
          accessibilityLabel={`${value} ${label}`}
          style={[styles.cell, { backgroundColor: raised }]}
        >
          <View aria-hidden>
            <CountRoll value={value} color={accent ? ink.text : text} />
          </View>
          <DText s="micro" color={muted} style={styles.label}>
            {label}
          </DText>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  /** The ground shows as lines between the cells. */
  strip: { flexDirection: 'row', gap: 1, borderRadius: radius.md, overflow: 'hidden' },
  cell: { flex: 1, alignItems: 'center', gap: space.g2, paddingVertical: space.g12, paddingHorizontal: space.g4 },
  label: { textAlign: 'center' },
});
