/*
 * Spacers for settings pages: a blank strip of a set height, and a column whose gap a caller's
 * style can override.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

export function Gap({ h }: { h: number }) {
  return <View style={{ height: h }} />;
}

type StackProps = { gap?: number; children?: ReactNode; style?: StyleProp<ViewStyle> };

/** One below the other, equally far apart. */
export function Stack({ gap = 12, children, style }: StackProps) {
  return <View style={[{ gap }, style]}>{children}</View>;
}
