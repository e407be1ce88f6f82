import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, size } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { accentGround, edged } from '../buttonLook';
import { DEV2_YOU, destroyInk } from './dev2You';

type Kind = 'primary' | 'secondary' | 'danger' | 'destroy';

type Props = {
  /** Says itself how far things are while the button is busy. */
  label: string;
  onPress?: () => void;
  kind?: Kind;
  disabled?: boolean;
  busy?: boolean;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
};

/** What a page is there to do. */
export function BigButton({
  label,
  onPress,
  kind = 'primary',
  disabled = false,
  busy = false,
  accessibilityLabel = label,
  style,
}: Props) {
  const { ground, ink, ...text } = looks[kind](useDev2());
  return (
    <Press
      onPress={onPress}
      disabled={disabled || busy}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      aria-busy={busy}
      style={[styles.button, ground, !onPress && styles.inert, disabled && styles.disabled, style]}
    >
      <DText s="button" weight={text.weight} color={ink} style={[styles.label, text.style]}>
        {label}
      </DText>
    </Press>
  );
}

type Look = { ground: ViewStyle; ink: string; weight?: string; style?: TextStyle };

const looks: Record<Kind, (p: Dev2Palette) => Look> = {
  primary: (p) => ({ ground: accentGround(p), ink: p.onAccent }),
  secondary: (p) => ({ ground: edged(p.raised, p.hair.base), ink: p.text, ...quiet }),
  danger: (p) => ({ ground: edged(p.raised, p.warningRule), ink: destroyInk(p), ...quiet }),
  destroy: () => ({ ground: { backgroundColor: DEV2_YOU.destroyFill }, ink: DEV2_YOU.onDestroyFill }),
};

const quiet = { weight: '500', style: { fontSize: 14.5 } };

const styles = StyleSheet.create({
  button: {
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: size.primary,
    paddingVertical: 6,
    paddingHorizontal: 20,
    borderRadius: radius.pill,
  },
  inert: { pointerEvents: 'none' },
  disabled: { opacity: 0.45 },
  label: { maxWidth: '100%', textAlign: 'center' },
});
