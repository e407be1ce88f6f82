import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { Press, StateMark, Swap, useShakeOn } from '@/design/motion';
import type { ButtonState } from '@/design/motion/motionTokens';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius, size, space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { type ButtonVariant, buttonLook } from './buttonLook';

type Props = {
  label: string;
  onPress?: () => void;
  /** "primary" when it isn't given. "text" is the label alone and shows nothing of `busy` and `state`. */
  variant?: ButtonVariant;
  icon?: ReactNode;
  trailing?: ReactNode;
  disabled?: boolean;
  /** For callers that only know whether their work is running. */
  busy?: boolean;
  /** What `useButtonRun` tells. It goes before `busy`. */
  state?: ButtonState;
  small?: boolean;
  /** A lighter, lifted primary. */
  onboarding?: boolean;
  style?: StyleProp<ViewStyle>;
  accessibilityHint?: string;
};

export function Button({ variant = 'primary', ...props }: Props) {
  return variant === 'text' ? <TextButton {...props} /> : <PillButton {...props} variant={variant} />;
}

function PillButton({ label, variant = 'primary', busy = false, small = false, disabled = false, ...props }: Props) {
  const { state = busy ? 'busy' : 'idle', icon, trailing } = props;
  const look = buttonLook(variant, useDev2(), props.onboarding);
  const shake = useShakeOn(state === 'failed');
  const mark = <StateMark state={state} color={look.ink} />;
  const isMarked = state === 'busy' || state === 'done';
  return (
    <Press
      onPress={props.onPress}
      disabled={disabled}
      busy={state === 'busy'}
      hitSlop={small ? 2 : undefined}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={props.accessibilityHint}
      style={[
        styles.pill,
        small && styles.small,
        look.ground,
        disabled && { opacity: look.disabledOpacity },
        props.style,
      ]}
    >
      <Animated.View style={[styles.content, shake]}>
        {icon ? <Swap on={isMarked} off={icon} onGlyph={mark} /> : isMarked && <View>{mark}</View>}
        <DText
          s={small ? 'label' : 'button'}
          weight={look.weight}
          color={look.ink}
          numberOfLines={3}
          style={styles.label}
        >
          {label}
        </DText>
        {trailing}
      </Animated.View>
    </Press>
  );
}

function TextButton({ label, onPress, disabled = false, style, accessibilityHint }: Props) {
  const { ink, weight, disabledOpacity } = buttonLook('text', useDev2());
  return (
    <Press
      onPress={onPress}
      disabled={disabled}
      hitSlop={8}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={accessibilityHint}
      style={[styles.text, disabled && { opacity: disabledOpacity }, style]}
    >
      <DText s="label" weight={weight} color={ink} style={styles.label}>
        {label}
      </DText>
    </Press>
  );
}

const styles = StyleSheet.create({
  pill: {
    maxWidth: '100%',
    minHeight: size.primary,
    paddingHorizontal: space.gutter,
    paddingVertical: 6,
    borderRadius: radius.pill,
    alignItems: 'center',
    justifyContent: 'center',
  },
  small: { minHeight: 40 },
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, maxWidth: '100%' },
  label: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  text: { alignSelf: 'center', paddingVertical: 8 },
});
