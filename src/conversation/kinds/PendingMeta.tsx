/*
 * Tells the state of an unsent line: a retry hint in rust once it has failed, "Sending" until
 * then. Both forms are polite live regions, so that a change can be announced without cutting off
 * other speech.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { TypingDots } from '../base/TypingDots';
import type { Pending } from '../thread/threadRow';

/** Stands under a line that has not been sent. */
export function PendingMeta({ pending, dots = true }: { pending: Pending; dots?: boolean }) {
  const { c } = useTheme();
  if (pending === 'failed') {
    return (
      <Text variant="micro" tabular color={c.rust} accessibilityLiveRegion="polite" style={styles.under}>
        Not sent. Tap to try again.
      </Text>
    );
  }
  // With `dots` the moving dots follow the bare word; without them the ellipsis is part of the
  // text. The label stays "Sending" in both cases.
  return (
    <View
      accessible
      role="group"
      accessibilityLabel="Sending"
      accessibilityLiveRegion="polite"
      style={[styles.under, styles.row]}
    >
      <Text variant="micro" color={c['text.faint']}>
        {dots ? 'Sending' : 'Sending…'}
      </Text>
      {dots && <TypingDots size={3} color={c['text.faint']} />}
    </View>
  );
}

const styles = StyleSheet.create({
  under: { marginTop: 5, marginHorizontal: space[2] },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
});
