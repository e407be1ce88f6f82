import type { ComponentType, ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, type ViewStyle } from 'react-native';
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
  const { dim = 0.5, reach, press: Pressing = Press } = look;
  const box = [styles.box, look.box, disabled && { opacity: dim }, style];
  const { minHeight, borderWidth, borderRadius }: ViewStyle = StyleSheet.flatten(box);
  return (
    <Pressing
      accessibilityRole="button"
      {...press}
      accessibilityLabel={press.accessibilityLabel ?? label}
      disabled={disabled || !press.onPress}
      hitSlop={missBy(minHeight, reach)}
      style={box}
    >
      {ground ?? (!borderWidth && <ForcedEdge corner={Number(borderRadius)} />)}
      {children}
    </Pressing>
  );
}

type WordsProps = { children: string; ink: string; style: StyleProp<TextStyle> };

/** They wrap before they are cut. */
export const PillWords = ({ children, ink, style }: WordsProps) => (
  <Text numberOfLines={3} style={[styles.words, !isShort(children) && styles.giving, style, { color: ink }]}>
    {inLine(children)}
  </Text>
);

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
