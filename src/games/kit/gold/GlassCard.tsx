/*
 * A card that stands on glass, or on a gold wash with a gold border when `lit`. Both forms take
 * the same corner radius, `big` and `style`.
 */
import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { radius } from '@/design/tokens/sizes';

type Props = {
  /** Tinted with the accent, and solid. */
  lit?: boolean;
  /** Lifted. */
  big?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

export function GlassCard({ lit = false, big = false, style, children }: Props) {
  const { c } = useTheme();
  if (!lit) {
    return (
      <Glass radius={radius.xl} drop={big} style={style}>
        {children}
      </Glass>
    );
  }
  // `style` comes last, so the caller's values win over the ground and the shadow.
  const ground = { borderRadius: radius.xl, borderWidth: 1.5, borderColor: c.gold, backgroundColor: c['gold.wash'] };
  return <View style={[ground, big && shadowFor('card'), style]}>{children}</View>;
}
