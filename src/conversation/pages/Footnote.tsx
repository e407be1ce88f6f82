/*
 * Sets a small, muted note in the theme's colours.
 */
import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';

/**
 * `error` doesn't change the look: it only makes screen readers announce the text at once,
 * interrupting what they are saying.
 */
export function Footnote({ children, error = false }: { children: ReactNode; error?: boolean }) {
  const { c } = useTheme();
  return (
    <Text
      variant="micro"
      color={c['text.muted']}
      accessibilityLiveRegion={error ? 'assertive' : undefined}
      style={styles.note}
    >
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ note: { lineHeight: 17 } });
