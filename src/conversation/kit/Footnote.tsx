/*
 * Renders its children as muted micro text with a tighter fixed line height, coloured from the
 * current theme.
 */
import type { ReactNode } from 'react';
import { useTheme } from '@/design/theme/ThemeContext';
import { Text } from '@/design/type/Text';

export function Footnote({ children }: { children: ReactNode }) {
  const { c } = useTheme();
  return (
    <Text variant="micro" color={c['text.muted']} style={{ lineHeight: 17 }}>
      {children}
    </Text>
  );
}
