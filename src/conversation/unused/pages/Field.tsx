/*
 * Stacks a label, the given children and an optional note. It knows nothing of the value: the
 * children bring their own input and state.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';

type Props = { label: string; children: ReactNode; note?: string };

/** Something to fill in, under what it is. */
export function Field({ label, children, note }: Props) {
  const { c } = useTheme();
  return (
    <View style={styles.field}>
      <Text variant="kicker" color={c['text.faint']}>
        {label}
      </Text>
      {children}
      {note && (
        <Text variant="micro" color={c['text.faint']}>
          {note}
        </Text>
      )}
    </View>
  );
}

/**
 * The gap falls only between children, so a field without a note has no space left below.
 */
const styles = StyleSheet.create({ field: { gap: space[5] } });
