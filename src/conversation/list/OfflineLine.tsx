/*
 * Shows a quiet line while the phone is offline, and renders nothing otherwise.
 */
import { StyleSheet, View } from 'react-native';
import { OFFLINE_LINE, useOnline } from '@/backend/client/online';
import { useTheme } from '@/design/theme/ThemeContext';
import { control, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

/** Says that the phone is offline. Without `online` it goes by what the app knows. */
export function OfflineLine({ online }: { online?: boolean | null }) {
  const { c } = useTheme();
  const known = useOnline();
  // Only a plain `false` shows the line. `undefined` falls back to what the hook knows, but `null`
  // is taken as an answer: `online={null}` hides the line even while the hook says offline.
  if ((online === undefined ? known : online) !== false) return null;
  return (
    <View accessible aria-live="polite" style={[styles.line, { borderColor: c.rule }]}>
      <Text variant="micro" color={c['text.muted']} style={styles.words}>
        {OFFLINE_LINE}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { paddingHorizontal: space.gutter, paddingVertical: space[3], borderBottomWidth: control.hairline },
  words: { textAlign: 'center' },
});
