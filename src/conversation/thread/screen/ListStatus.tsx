/*
 * Draws a centred pill for each line of text it is given, and a skeleton under them while there is
 * nothing else to show.
 */
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { SkeletonThread } from '@/ui/classic/Skeleton';

type Props = {
  /** What is going on, or went wrong. */
  lines: readonly (string | null | false)[];
  /** Nothing can be drawn yet. */
  isWaiting?: boolean;
};

/** Stands over the first line of a chat. */
export function ListStatus({ lines, isWaiting = false }: Props) {
  const p = useDev2();
  // Callers can pass conditions straight in: ['Offline', null, false] gives one pill. An empty
  // string still counts as text and would draw an empty one. The text is also the key, so lines
  // shown together have to differ.
  return (
    <View style={styles.status}>
      {lines
        .filter((line) => typeof line === 'string')
        .map((line) => (
          <View key={line} style={[styles.pill, { backgroundColor: p.dayPill }]}>
            <DText s="small" color={p.muted} accessibilityLiveRegion="polite" style={styles.line}>
              {line}
            </DText>
          </View>
        ))}
      {isWaiting && <SkeletonThread />}
    </View>
  );
}

const styles = StyleSheet.create({
  status: { paddingHorizontal: space.gutter },
  pill: {
    alignSelf: 'center',
    marginTop: space.g14,
    paddingVertical: space.g4,
    paddingHorizontal: space.g12,
    borderRadius: radius.pill,
  },
  line: { textAlign: 'center' },
});
