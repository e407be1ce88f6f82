import type { ReactNode, Ref } from 'react';
import {
  type AccessibilityProps,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import Animated from 'react-native-reanimated';
import type { ButtonState } from '@/design/motion/motionTokens';
import { useShakeOn } from '@/design/motion/pops';
import { StateMark } from '@/design/motion/StateMark';
import { Swap } from '@/design/motion/Swap';
import { PillBox, type PillBoxLook, PillWords } from './PillBox';

export type PillLook = PillBoxLook & {
  /** How the label is set, without its colour. */
  text: StyleProp<TextStyle>;
  /** Of the label, and of the mark beside it. */
  ink: string;
  /** Keeps the label in one line, as long as the phone's text isn't enlarged. */
  oneLine?: boolean;
  /** By how much the phone's font size may enlarge the label, where there is little room. */
  maxGrowth?: number;
  /** Between the mark, the label and what follows it. */
  gap?: number;
  /** The size of the mark. */
  mark?: number;
  /** Its label alone says how far the action is. */
  unmarked?: boolean;
  /** The label at the start and what follows it at the end, in place of both in the middle. */
  apart?: boolean;
};

type Props = AccessibilityProps & {
  ref?: Ref<View>;
  look: PillLook;
  label: string;
  onPress?: () => void;
  /** Before the label. The mark of a running action takes its place. */
  icon?: ReactNode;
  trailing?: ReactNode;
  disabled?: boolean;
  /** Its action runs: it shows so, and takes no further press. */
  busy?: boolean;
  /** What `useButtonRun` tells, in place of `busy`. */
  state?: ButtonState;
  /** It pops when this turns true, as when it is picked. */
  popOn?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A button with words on it. It grows with its label. */
export function PillButton({ look, label, icon, trailing, busy = false, ...props }: Props) {
  const { state = busy ? 'busy' : 'idle', ...box } = props;
  const { ink, gap, apart = false } = look;
  const shake = useShakeOn(state === 'failed');
  const mark = <StateMark state={state} size={look.mark} color={ink} />;
  const isMarked = !look.unmarked && (state === 'busy' || state === 'done');
  return (
    <PillBox {...box} look={look} label={label} busy={state === 'busy'}>
      <Animated.View style={[styles.content, gap !== undefined && { gap }, apart && styles.apart, shake]}>
        {icon ? <Swap on={isMarked} off={icon} onGlyph={mark} /> : isMarked && <View>{mark}</View>}
        <PillWords
          ink={ink}
          oneLine={look.oneLine}
          maxFontSizeMultiplier={look.maxGrowth}
          style={[look.text, apart && styles.first]}
        >
          {label}
        </PillWords>
        {trailing}
      </Animated.View>
    </PillBox>
  );
}

const styles = StyleSheet.create({
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8, maxWidth: '100%' },
  apart: { alignSelf: 'stretch', justifyContent: 'space-between' },
  first: { textAlign: 'left' },
});
