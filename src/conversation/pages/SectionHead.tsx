/*
 * Draws a section's label as a heading, with an optional chip at the end of the row.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { ActionChip } from '@/ui/classic/ActionChip';

/**
 * The chip depends on `action` alone: without a label, `onAction` is never called.
 */
type Props = { label: string; action?: string; onAction?: () => void };

export function SectionHead({ label, action, onAction }: Props) {
  const { c } = useTheme();
  return (
    <View style={styles.row}>
      <Text variant="kicker" color={c['text.faint']} accessibilityRole="header" style={styles.label}>
        {label}
      </Text>
      {action && <ActionChip label={action} onPress={onAction} />}
    </View>
  );
}

/**
 * The label takes the spare width and so keeps the chip at the edge.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[6] },
  label: { flex: 1 },
});
