import type { ComponentType, ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, useWindowDimensions, type ViewStyle } from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { Press } from '@/design/motion/Press';
import { inLine } from '@/design/type/leftToRight';
import { ForcedEdge } from './ForcedEdge';
import { missBy } from './missBy';

export type PillBoxLook = {
  /** The fill; and the edge, the shadow, the height, the insets and the corners where they aren't the usual ones. */
  box: StyleProp<ViewStyle>;
  /** The opacity while it is disabled. */
  dim?: number;
  /** The least height of what a finger can hit. */
  reach?: number;
  /** How far a finger may miss its sides, where that isn't as far as above and below. */
  aside?: number;
  /** What answers the finger, where it isn't `Press`. */
  press?: ComponentType<PressableProps>;
};

type Props = PressableProps & {
  look: PillBoxLook;
  label: string;
  /** Lies under all else, where the fill isn't the whole pill. */
  ground?: ReactNode;
  children: ReactNode;
};

/** What takes the press of a pill, whatever stands on it. Without `onPress` it looks as if it could be pressed. */
export function PillBox({ look, label, ground, disabled = false, style, children, ...press }: Props) {
  const { dim = 0.5, reach, aside, press: Pressing = Press } = look;
  const box = [styles.box, look.box, disabled && { opacity: dim }, style];
  const { minHeight, borderWidth, borderRadius }: ViewStyle = StyleSheet.flatten(box);
  const miss = missBy(minHeight, reach);
  return (
    <Pressing
      accessibilityRole="button"
      {...press}
      accessibilityLabel={press.accessibilityLabel ?? label}
      disabled={disabled || !press.onPress}
      hitSlop={aside === undefined ? miss : { top: miss, bottom: miss, left: aside, right: aside }}
      style={box}
    >
      {ground ?? (!borderWidth && <ForcedEdge corner={Number(borderRadius)} />)}
      {children}
    </Pressing>
  );
}

type WordsProps = {
  children: string;
  ink: string;
  style: StyleProp<TextStyle>;
  /** Keeps them in one line, as long as the phone's text isn't enlarged. */
  oneLine?: boolean;
  maxFontSizeMultiplier?: number;
};

/** They wrap before they are cut. */
export function PillWords({ children, ink, style, oneLine = false, maxFontSizeMultiplier }: WordsProps) {
  const isLarge = useWindowDimensions().fontScale > 1;
  const canWrap = !isShort(children);
  const lines = oneLine && !isLarge ? 1 : 3;
  return (
    <Text
      numberOfLines={canWrap ? lines : undefined} // with a limit, a browser also keeps them within the insets
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      style={[styles.words, canWrap && styles.giving, style, { color: ink }]}
    >
      {inLine(children)}
    </Text>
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
  words: { textAlign: 'center' },
  giving: { flexShrink: 1, minWidth: 0 },
});
