/*
 * Draws a label in small capitals on a rounded pill in the theme's colours; the caller supplies
 * the finished wording, as no date is worked out here.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

type Props = { label: string };

/** Stands between the messages of two days. */
export function DayPill({ label }: Props) {
  const { c } = useTheme();
  return (
    <View style={[styles.pill, { backgroundColor: c['bg.raised'] }]}>
      <Text variant="micro" uppercase color={c['text.faint']} style={styles.label}>
        {label}
      </Text>
    </View>
  );
}

/**
 * Without alignSelf a column would stretch the pill to its full width.
 */
const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    paddingVertical: space[2],
    paddingHorizontal: space[6],
    borderRadius: radius.full,
  },
  label: { fontSize: 10, letterSpacing: 1.2 },
});
