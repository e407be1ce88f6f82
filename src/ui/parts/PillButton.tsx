import type { ComponentType, ReactNode, Ref } from 'react';
import {
  type AccessibilityProps,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import Animated from 'react-native-reanimated';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import type { ButtonState } from '@/design/motion/motionTokens';
import { useShakeOn } from '@/design/motion/pops';
import { Press } from '@/design/motion/Press';
import { StateMark } from '@/design/motion/StateMark';
import { Swap } from '@/design/motion/Swap';
import { ForcedEdge } from './ForcedEdge';
import { missBy } from './missBy';

export type PillLook = {
  /** The fill; and the edge, the shadow, the height, the insets and the corners where they aren't the usual ones. */
  box: StyleProp<ViewStyle>;
  /** How the label is set, without its colour. */
  text: StyleProp<TextStyle>;
  /** Of the label, and of the mark beside it. */
  ink: string;
  /** The opacity while it is disabled. */
  dim?: number;
  /** Between the mark, the label and what follows it. */
  gap?: number;
  /** Its label alone says how far the action is. */
  unmarked?: boolean;
  /** The label at the start and what follows it at the end, in place of both in the middle. */
  apart?: boolean;
  /** What answers the finger, where it isn't `Press`. */
  press?: ComponentType<PressableProps>;
};

type Props = Omit<AccessibilityProps, 'accessibilityRole'> & {
  ref?: Ref<View>;
  look: PillLook;
  label: string;
  /** Without it the button can't be pressed, but looks as if it could. */
  onPress?: () => void;
  /** Before the label. The mark of a running action takes its place. */
  icon?: ReactNode;
  trailing?: ReactNode;
  disabled?: boolean;
  /** Its action runs: it shows so, and takes no further press. */
  busy?: boolean;
  /** What `useButtonRun` tells, in place of `busy`. */
  state?: ButtonState;
  style?: StyleProp<ViewStyle>;
};

/** A button with words on it. It grows with its label, which wraps before it is cut. */
export function PillButton({ look, label, icon, trailing, disabled = false, busy = false, ...props }: Props) {
  const { state = busy ? 'busy' : 'idle', onPress, style, ...spoken } = props;
  const { ink, apart = false, press: Pressing = Press } = look;
  const shake = useShakeOn(state === 'failed');
  const mark = <StateMark state={state} color={ink} />;
  const isMarked = !look.unmarked && (state === 'busy' || state === 'done');
  const box = [styles.box, look.box, disabled && { opacity: look.dim ?? 0.5 }, style];
  const { minHeight, borderWidth, borderRadius }: ViewStyle = StyleSheet.flatten(box);
  return (
    <Pressing
      {...spoken}
      accessibilityLabel={spoken.accessibilityLabel ?? label}
      onPress={onPress}
      disabled={disabled || !onPress}
      busy={state === 'busy'}
      hitSlop={missBy(minHeight)}
      accessibilityRole="button"
      style={box}
    >
      {!borderWidth && <ForcedEdge corner={Number(borderRadius)} />}
      <Animated.View
        style={[styles.content, look.gap !== undefined && { gap: look.gap }, apart && styles.apart, shake]}
      >
        {icon ? <Swap on={isMarked} off={icon} onGlyph={mark} /> : isMarked && <View>{mark}</View>}
        <Text
          numberOfLines={3}
          style={[look.text, !isShort(label) && styles.label, !apart && styles.centred, { color: ink }]}
        >
          {label}
        </Text>
        {trailing}
      </Animated.View>
    </Pressing>
  );
}

/** Large text would break it in two, where it could as well go a little into the button's insets. */
const isShort = (label: string) => /^\S{1,8}$/.test(label);

const styles = StyleSheet.create({
  box: {
    maxWidth: '100%',
    minHeight: 52,
    paddingHorizontal: 22,
    paddingVertical: 6,
    borderRadius: 999,
    alignItems: 'center',
    justifyContent: 'center',
  },
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, maxWidth: '100%' },
  apart: { alignSelf: 'stretch', justifyContent: 'space-between' },
  label: { flexShrink: 1, minWidth: 0 },
  centred: { textAlign: 'center' },
});
