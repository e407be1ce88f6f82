/*
 * Holds the heading of a result and the placeholder for its content. The two don't depend on each
 * other, so a heading can already stand while the rows below it are still loading.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Shimmer } from '@/design/motion/Shimmer';
import { GText } from '@/games/kit/look/GText';
import { useTrivia } from '@/games/kit/look/gameLook';
import { useLargeText } from '@/games/kit/look/useLargeText';

type Props = { kicker: string; title: string; center?: boolean };

/** What a result begins with. */
export function EndHead({ kicker, title, center }: Props) {
  // The line height follows as size + 6, so 33 or 40. Scaling is capped at 1.25 on top of that,
  // which takes 27 to at most 33.75 and 34 to at most 42.5.
  const size = useLargeText() ? 27 : 34; // or long names would break
  return (
    <View style={styles.head}>
      <GText size={12} ls={1} upper center={center} color={useTrivia().accT}>
        {kicker}
      </GText>
      <GText
        size={size}
        lh={size + 6}
        weight="700"
        center={center}
        accessibilityRole="header"
        maxFontSizeMultiplier={1.25}
      >
        {title}
      </GText>
    </View>
  );
}

/** Stands in place of a result that hasn't been read. */
export function UntilRead({ isRead, children }: { isRead: boolean; children: ReactNode }) {
  // The children are left out altogether until then, so they mount only once the result is there.
  // The three shimmering rows are read out as a single progress bar.
  if (isRead) return children;
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading the results" style={styles.loading}>
      {[0, 1, 2].map((row) => (
        <Shimmer key={row} height={72} radius={20} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { gap: 6, marginBottom: 18 },
  loading: { gap: 10 },
});
