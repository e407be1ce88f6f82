import type { ReactNode } from 'react';
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/backgroundImage';
import { edged } from '@/ui/dev2/buttonLook';
import { destroyInk, onDeepInk } from './inks';

type LinkKind = 'link' | 'linkWarning';
type SurfaceKind = 'primary' | 'raised' | 'danger' | 'destroy' | 'glass' | 'sunken';

type Props = {
  label: string;
  onPress?: () => void;
  kind?: SurfaceKind | LinkKind;
  icon?: ReactNode;
  trailing?: ReactNode;
  small?: boolean;
  /** The brighter primary button of onboarding. */
  onboarding?: boolean;
  disabled?: boolean;
  /** While its action runs. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityLabel?: string;
};

/** The buttons of the people and circle screens. */
export function PButton({ label, onPress, kind = 'primary', disabled, busy, style, ...rest }: Props) {
  const palette = useDev2();
  const control = {
    onPress,
    disabled,
    busy,
    accessibilityRole: 'button',
    accessibilityLabel: rest.accessibilityLabel ?? label,
  } as const;
  if (kind === 'link' || kind === 'linkWarning') {
    return (
      <Press {...control} hitSlop={6} style={[styles.link, disabled && styles.disabled, style]}>
        <DText
          s="label"
          weight="400"
          color={kind === 'link' ? palette.accent.text : palette.warning}
          style={styles.label}
        >
          {label}
        </DText>
      </Press>
    );
  }

  const { icon, trailing, small = false, onboarding = false } = rest;
  const { surface, ink, weight } = looks[kind](palette, onboarding);
  const isPrimary = kind === 'primary';
  return (
    <Press
      {...control}
      style={[
        styles.button,
        { minHeight: small ? 44 : size.primary, gap: small ? space.g6 : isPrimary ? space.g8 : 9 },
        surface,
        isPrimary && !small && { boxShadow: shadow.buttonLift(palette) },
        disabled && styles.disabled,
        style,
      ]}
    >
      {busy ? (
        <View aria-hidden>
          <ActivityIndicator size={18} color={ink} />
        </View>
      ) : (
        icon
      )}
      <DText
        s={small ? 'label' : isPrimary ? 'button' : 'body'}
        weight={weight}
        color={ink}
        numberOfLines={2}
        style={[styles.label, !small && styles.line]}
      >
        {label}
      </DText>
      {trailing}
    </Press>
  );
}

type Look = { surface: ViewStyle; ink: string; weight: string };

const looks: Record<SurfaceKind, (p: Dev2Palette, bright: boolean) => Look> = {
  primary: (p, bright) => ({
    surface: { backgroundColor: p.accent.base, ...backgroundImage(gradient.button(p, bright)) },
    ink: p.onAccent,
    weight: '600',
  }),
  raised: (p) => ({ surface: edged(p.raised, p.over(0.09)), ink: p.text, weight: '500' }),
  danger: (p) => ({ surface: edged(p.raised, p.warningRule), ink: p.warning, weight: '500' }),
  destroy: (p) => ({ surface: edged(p.raised, p.warningRule), ink: destroyInk(p), weight: '500' }),
  glass: (p) => ({ surface: edged(p.over(0.07), p.over(0.14)), ink: onDeepInk(p).strong, weight: '400' }),
  sunken: (p) => ({ surface: { backgroundColor: p.sunken }, ink: p.text, weight: '400' }),
};

const styles = StyleSheet.create({
  link: { alignSelf: 'center', paddingVertical: 8 },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderRadius: radius.pill,
  },
  label: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  line: { lineHeight: 20 },
  disabled: { opacity: 0.5 },
});
