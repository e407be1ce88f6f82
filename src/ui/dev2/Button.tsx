import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { ButtonState } from '@/design/motion/motionTokens';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { dev2Text } from '@/design/type/dev2Text';
import { PillButton } from '../parts/PillButton';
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

export function Button({ variant = 'primary', small = false, onboarding, busy, state, ...props }: Props) {
  const { ground, ink, weight, disabledOpacity: dim } = buttonLook(variant, useDev2(), onboarding);
  if (variant === 'text') {
    return <PillButton {...props} look={{ box: words, text: dev2Text('label', { weight }), ink, dim }} />;
  }
  const text = dev2Text(small ? 'label' : 'button', { weight });
  return <PillButton {...props} busy={busy} state={state} look={{ box: [small && low, ground], text, ink, dim }} />;
}

const low = { minHeight: 40 };
const words = { alignSelf: 'center', minHeight: 28, paddingVertical: 8, paddingHorizontal: 0 } as const;
