import type { ReactNode } from 'react';
import { type AccessibilityProps, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { palettes } from '@/design/tokens/palette';
import { shadowFor } from '@/design/tokens/shadows';
import { control, icon as iconSizes, iconButton, radius, slopFor } from '@/design/tokens/sizes';
import type { Icon } from '../icon';
import { type IconButtonTone, type IconButtonVariant, iconButtonLook } from './iconButtonLook';
import { Spinner } from './Tick';

type Props = Pick<AccessibilityProps, 'accessibilityHint' | 'accessibilityLiveRegion'> & {
  icon: Icon;
  accessibilityLabel: string;
  onPress?: () => void;
  size?: keyof typeof iconButton;
  variant?: IconButtonVariant;
  tone?: IconButtonTone;
  /** Floats over what it stands on. */
  lifted?: boolean;
  /** "dark" is for photos, video and other dark grounds, in either theme. */
  surface?: 'theme' | 'dark';
  iconSize?: keyof typeof iconSizes;
  busy?: boolean;
  disabled?: boolean;
  /** Stands over the corner. What it counts belongs in the label as well. */
  badge?: ReactNode;
  testID?: string;
  style?: StyleProp<ViewStyle>;
};

export function IconButton({
  icon: Icon,
  size = 'standard',
  variant = 'sunken',
  tone = 'default',
  lifted = false,
  surface = 'theme',
  iconSize = 'md',
  busy = false,
  disabled = false,
  badge,
  style,
  ...press
}: Props) {
  const { c } = useTheme();
  const { ground, ring, glyph } = iconButtonLook(surface === 'dark' ? palettes.dark : c, variant, tone, lifted);
  const diameter = iconButton[size];
  const glyphSize = iconSizes[iconSize];
  return (
    <PressScale
      {...press}
      accessibilityRole="button"
      busy={busy}
      disabled={disabled}
      hitSlop={slopFor(diameter)}
      style={[
        styles.button,
        { width: diameter, height: diameter, backgroundColor: ground, borderColor: ring ?? 'transparent' },
        lifted && shadowFor('card'),
        disabled && styles.disabled,
        style,
      ]}
    >
      {busy ? <Spinner size={glyphSize - 2} color={glyph} /> : <Icon size={glyphSize} color={glyph} />}
      {badge ? (
        <View aria-hidden style={styles.badge}>
          {badge}
        </View>
      ) : null}
    </PressScale>
  );
}

const ring = control.hairline;

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center', borderWidth: ring, borderRadius: radius.full },
  disabled: { opacity: 0.45 },
  badge: { position: 'absolute', top: -8 - ring, right: -6 - ring, pointerEvents: 'none' }, // from inside the ring
});
