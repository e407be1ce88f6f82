import type { ComponentType, ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { Press } from '@/design/motion/Press';
import { TurningArc } from '@/design/motion/StateMark';
import { missBy } from './missBy';

export type RoundLook = {
  size: number;
  /** The fill, and an edge or a shadow. */
  box: StyleProp<ViewStyle>;
  /** Of the mark that takes the icon's place while the action runs. */
  ink: string;
  /** The mark's size. */
  mark?: number;
  /** The opacity while it is disabled. */
  dim?: number;
  /** The least size of what a finger can hit. */
  reach?: number;
  /** How far the badge stands out over the top and beyond the right. */
  badge?: readonly [number, number];
  /** What answers the finger, where it isn't `Press`. */
  press?: ComponentType<PressableProps>;
};

type Props = Omit<PressableProps, 'accessibilityLabel' | 'children'> & {
  look: RoundLook;
  label: string;
  /** The icon. */
  children: ReactNode;
  /** Over the corner. What it counts belongs in the label as well. */
  badge?: ReactNode;
};

/** A button with an icon on it. Without `onPress` it can't be pressed, but looks as if it could. */
export function RoundButton({ look, label, children, badge, disabled = false, busy = false, style, ...press }: Props) {
  const { size, ink, mark = Math.round(size * 0.45), dim = 0.5, reach, press: Pressing = Press } = look;
  const edge = StyleSheet.flatten(look.box)?.borderWidth ?? 0; // what stands over the corner is placed from inside it
  const [above, beyond] = look.badge ?? [4, 4];
  return (
    <Pressing
      accessibilityRole="button"
      {...press}
      accessibilityLabel={label}
      disabled={disabled || !press.onPress}
      busy={busy}
      hitSlop={missBy(size, reach)}
      style={[
        styles.box,
        { width: size, height: size, borderRadius: size / 2 },
        look.box,
        disabled && { opacity: dim },
        style,
      ]}
    >
      {busy ? <TurningArc size={mark} color={ink} /> : children}
      {badge ? (
        <View aria-hidden style={[styles.badge, { top: -above - edge, right: -beyond - edge }]}>
          {badge}
        </View>
      ) : null}
    </Pressing>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', pointerEvents: 'none' },
});
