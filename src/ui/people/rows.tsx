import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Shimmer } from '@/design/motion';
import { pgap } from './pgap';

/** What an admin can do with a member, under their name. Stands inside the member's `Row`. */
export function AdminTools({ children }: { children: ReactNode }) {
  return <View style={styles.tools}>{children}</View>;
}

/** Stands where a list is still loading. */
export function LoadingRows({ rows = 2, style }: { rows?: number; style?: StyleProp<ViewStyle> }) {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading" style={style}>
      <View aria-hidden style={styles.loading}>
        {Array.from({ length: rows }, (_, i) => (
          <Shimmer key={i} height={56} radius={16} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  tools: { flexDirection: 'row', flexWrap: 'wrap', gap: pgap.chips, marginTop: 10, marginLeft: 52 }, // under the name
  loading: { gap: 8 },
});
