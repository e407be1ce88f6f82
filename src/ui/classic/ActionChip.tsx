import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import type { Palette } from '@/design/tokens/palette';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { pickedState } from '@/platform/pickedState';
import type { Icon } from '../icon';

type Tone = 'accent' | 'danger' | 'quiet';

type Props = {
  label: string;
  onPress?: () => void;
  tone?: Tone;
  /** Left out where there is nothing to choose between. */
  selected?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  icon?: Icon;
  style?: StyleProp<ViewStyle>;
};

/** A small button for something that can be done here. */
export function ActionChip({ label, tone = 'accent', selected, disabled = false, icon: Icon, style, ...press }: Props) {
  const { c } = useTheme();
  const { ground, edge, ink } = selected ? { ground: c.ink, edge: c.ink, ink: c['ink.on'] } : looks[tone](c);
  return (
    <PressScale
      {...press}
      accessibilityRole="button"
      {...(selected !== undefined && pickedState(selected))}
      disabled={disabled}
      hitSlop={control.hitSlop}
      style={[styles.chip, { backgroundColor: ground, borderColor: edge }, disabled && styles.disabled, style]}
    >
      {Icon && <Icon size={14} color={ink} />}
      <Text variant="meta" color={ink} numberOfLines={1} style={styles.label}>
        {label}
      </Text>
    </PressScale>
  );
}

const looks: Record<Tone, (c: Palette) => { ground: string; edge: string; ink: string }> = {
  accent: (c) => ({ ground: c['gold.wash'], edge: c['gold.wash.rule'], ink: c['gold.text'] }),
  danger: (c) => ({ ground: c['bg.raised'], edge: c.rust, ink: c.rust }),
  quiet: (c) => ({ ground: c['bg.sunken'], edge: c['bg.sunken'], ink: c['text.primary'] }),
};

/** For links in running text. */
export const linkText: TextStyle = { textDecorationLine: 'underline' };

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space[3],
    maxWidth: '100%',
    minHeight: control.chipMinHeight,
    paddingHorizontal: space[7],
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  label: { flexShrink: 1, minWidth: 0 },
  disabled: { opacity: 0.45 },
});
