/*
 * Headings and chips in the gold look: a section title with room for something at its right, a
 * small eyebrow line, and a chip. Their layout is in the shared styles below, while colours come
 * from the theme at render and so follow a change of it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { edged } from '@/ui/dev2/buttonLook';

/**
 * The label may shrink, and its `minWidth` of 0 lets it go below its content's width, so a long
 * title gives way to `right`.
 */
export function SectionTitle({ label, right }: { label: string; right?: ReactNode }) {
  return (
    <View style={styles.section}>
      <Text variant="display.3" accessibilityRole="header" style={styles.label}>
        {label}
      </Text>
      {right}
    </View>
  );
}

/** A small line in capitals; with the rule it is in the accent. */
export function Eyebrow({ label, rule = false }: { label: string; rule?: boolean }) {
  const { c } = useTheme();
  return (
    <View style={styles.eyebrow}>
      {rule && <View style={[styles.rule, { backgroundColor: c.gold }]} />}
      <Text variant="kicker" color={c[rule ? 'gold.text' : 'text.muted']}>
        {label}
      </Text>
    </View>
  );
}

export function Chip({ label, on = false }: { label: string; on?: boolean }) {
  const { c } = useTheme();
  // Ground and text colour switch together on `on`; changing one alone could leave the label hard
  // to read.
  const ground = on ? { backgroundColor: c.gold } : edged(c['gold.wash'], c['gold.wash.rule']);
  return (
    <View style={[styles.chip, ground]}>
      <Text variant="meta" weight="600" numberOfLines={1} color={c[on ? 'bg.page' : 'gold.text']}>
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: space[4] },
  label: { flexShrink: 1, minWidth: 0 },
  eyebrow: { flexDirection: 'row', alignItems: 'center', gap: space[4] },
  rule: { width: 18, height: control.hairline },
  chip: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    paddingVertical: space[2],
    paddingHorizontal: space[6],
    borderRadius: radius.full,
  },
});
