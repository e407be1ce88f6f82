import type { ComponentType, ReactNode, Ref } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { PressableProps } from '@/design/motion/AnsweringPressable';
import { Press } from '@/design/motion/Press';
import { TurningArc } from '@/design/motion/StateMark';
import { missBy } from './missBy';

type RoundLook = {
  size: number;
  /** The fill, and an edge or a shadow. */
  box: StyleProp<ViewStyle>;
  /** Of the mark that takes the icon's place while the action runs. */
  ink: string;
  /** The opacity while it is disabled. */
  dim?: number;
  /** The least size of what a finger can hit. */
  reach?: number;
  /** What answers the finger, where it isn't `Press`. */
  press?: ComponentType<PressableProps>;
};

type Props = {
  ref?: Ref<View>;
  look: RoundLook;
  label: string;
  /** Without it the button can't be pressed, but looks as if it could. */
  onPress?: () => void;
  /** The icon. */
  children: ReactNode;
  /** Over the corner. What it counts belongs in the label as well. */
  badge?: ReactNode;
  disabled?: boolean;
  busy?: boolean;
  accessibilityHint?: string;
  style?: StyleProp<ViewStyle>;
};

/** A button with an icon on it. */
export function RoundButton({ look, label, children, badge, disabled = false, busy = false, ...props }: Props) {
  const { size, ink, dim = 0.5, reach, press: Pressing = Press } = look;
  const edge = StyleSheet.flatten(look.box)?.borderWidth ?? 0; // what stands over the corner is placed from inside it
  return (
    <Pressing
      ref={props.ref}
      onPress={props.onPress}
      disabled={disabled || !props.onPress}
      busy={busy}
      hitSlop={missBy(size, reach)}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityHint={props.accessibilityHint}
      style={[
        styles.box,
        { width: size, height: size, borderRadius: size / 2 },
        look.box,
        disabled && { opacity: dim },
        props.style,
      ]}
    >
      {busy ? <TurningArc size={Math.round(size * 0.45)} color={ink} /> : children}
      {badge ? (
        <View aria-hidden style={[styles.badge, { top: -4 - edge, right: -4 - edge }]}>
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
