/*
 * Turns an icon, a variant, a tone and a surface into a ready look, and hands that look to
 * RoundButton, which draws the button. The colours come from iconButtonLook and the measures from
 * the size tokens. Whatever isn't needed for the look, such as onPress, busy, disabled and badge,
 * passes through untouched.
 */
import type { ReactNode } from 'react';
import type { AccessibilityProps, StyleProp, ViewStyle } from 'react-native';
import { PressScale } from '@/design/motion/classic/PressScale';
import { useTheme } from '@/design/theme/ThemeContext';
import { palettes } from '@/design/tokens/palette';
import { shadowFor } from '@/design/tokens/shadows';
import { control, icon as iconSizes, iconButton } from '@/design/tokens/sizes';
import type { Icon } from '../icon';
import { RoundButton } from '../parts/RoundButton';
import { type IconButtonTone, type IconButtonVariant, iconButtonLook } from './iconButtonLook';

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
  accessibilityLabel,
  size = 'standard',
  variant = 'sunken',
  tone = 'default',
  lifted = false,
  surface = 'theme',
  iconSize = 'md',
  ...button
}: Props) {
  const { c } = useTheme();
  // On a dark surface the dark palette is used whatever the theme is, so the glyph keeps its
  // contrast over a photo while the app is in light mode.
  const { ground, ring, glyph } = iconButtonLook(surface === 'dark' ? palettes.dark : c, variant, tone, lifted);
  const glyphSize = iconSizes[iconSize];
  // A look without a ring still gets a border, only a transparent one, so the box has the same
  // border width in every variant. The mark is 2 smaller than the glyph.
  const look = {
    size: iconButton[size],
    box: [
      { backgroundColor: ground, borderWidth: control.hairline, borderColor: ring ?? 'transparent' },
      lifted && shadowFor('card'),
    ],
    ink: glyph,
    mark: glyphSize - 2,
    dim: 0.45,
    badge: [8, 6] as const,
    press: PressScale,
  };
  return (
    <RoundButton {...button} look={look} label={accessibilityLabel}>
      <Icon size={glyphSize} color={glyph} />
    </RoundButton>
  );
}
