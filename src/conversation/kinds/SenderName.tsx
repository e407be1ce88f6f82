import { StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { toneInkFor } from '@/design/tokens/tones';
import { Text } from '@/design/type/Text';
import type { LineSender } from '@/rooms/lineSender';

/** The sender's name over their line. The line itself tells screen readers whose it is. */
export function SenderName({ from }: { from: LineSender }) {
  const { theme } = useTheme();
  return (
    <Text
      aria-hidden
      variant="micro"
      weight="600"
      numberOfLines={1}
      color={toneInkFor(from.tone, theme)}
      style={styles.name}
    >
      {from.name}
    </Text>
  );
}

const styles = StyleSheet.create({ name: { marginBottom: space[1] } });
