import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Kicker, space } from '@/ui/dev2';

type Props = { title: string; children: ReactNode };

/** A part of the kit page, under its name. */
export function Section({ title, children }: Props) {
  return (
    <View style={styles.section}>
      <Kicker accessibilityRole="header">{title}</Kicker>
      {children}
    </View>
  );
}

/** What stands side by side, in as many lines as it takes. */
export const Row = ({ children }: { children: ReactNode }) => <View style={styles.row}>{children}</View>;

const styles = StyleSheet.create({
  section: { gap: space.g14, paddingTop: space.sectionTop, paddingHorizontal: space.gutter },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.g10 },
});
