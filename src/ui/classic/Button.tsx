import { type ReactElement, type ReactNode, useEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { useButtonRun } from '@/design/motion/buttonRun';
import { useShake } from '@/design/motion/classic/feedback';
import { PressScale } from '@/design/motion/classic/PressScale';
import { type AsyncState, canStart } from '@/design/motion/maths';
import type { ButtonState } from '@/design/motion/motionTokens';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import type { Palette } from '@/design/tokens/palette';
import { control, icon as iconSize, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import type { Icon } from '../icon';
import { ForcedEdge } from '../parts/ForcedEdge';
import { FadingTick, Spinner } from './Tick';

type Kind = 'primary' | 'secondary' | 'tertiary';

export type ButtonProps = {
  label: string;
  kind?: Kind;
  /** Changes nothing in a primary button. */
  tone?: 'default' | 'danger';
  onPress?: () => void;
  disabled?: boolean;
  /** What the button shows of its action. */
  state?: AsyncState;
  /** A ground or an edge in here takes the place of the button's own, unless it is tertiary. */
  style?: StyleProp<ViewStyle>;
  /** Stands in place of the label and the icon, unless the button is tertiary. */
  children?: ReactElement;
  accessibilityLabel?: string;
  icon?: Icon;
};

export function Button({ kind = 'primary', ...props }: ButtonProps) {
  return kind === 'tertiary' ? <SmallButton {...props} /> : <FilledButton {...props} kind={kind} />;
}

function FilledButton({ label, kind = 'primary', tone, state = 'idle', children, icon: Icon, ...props }: ButtonProps) {
  const { c } = useTheme();
  const look = lookOf(kind, tone, c);
  const { backgroundColor, borderColor } = StyleSheet.flatten(props.style) ?? {};
  const ink = backgroundColor === c.gold ? c['bg.page'] : look.ink; // in dark colours the accent is too light for white
  const shake = useShake(state === 'error');
  const isWorking = state === 'working';
  return (
    <MorphBox
      {...props}
      state={state}
      accessibilityLabel={props.accessibilityLabel ?? label}
      fill={typeof backgroundColor === 'string' ? backgroundColor : look.fill}
      border={typeof borderColor === 'string' ? borderColor : look.border}
      dim={dimOf(props.disabled, state)}
    >
      <Animated.View style={[styles.content, isWorking && styles.hidden, shake]}>
        {state === 'done' && <Mark state={state} color={ink} />}
        {children ?? (
          <>
            {Icon && state === 'idle' && <Icon size={iconSize.sm} color={ink} />}
            <Text variant="label" color={ink} numberOfLines={2} style={styles.label}>
              {label}
            </Text>
          </>
        )}
      </Animated.View>
      {isWorking && (
        <View style={styles.centre}>
          <Spinner color={ink} />
        </View>
      )}
    </MorphBox>
  );
}

function SmallButton({ label, tone, state = 'idle', disabled, icon: Icon, style, ...props }: ButtonProps) {
  const { fill, border, ink } = lookOf('tertiary', tone, useTheme().c);
  const shake = useShake(state === 'error');
  return (
    <PressScale
      accessibilityRole="button"
      accessibilityLabel={props.accessibilityLabel}
      onPress={props.onPress}
      disabled={disabled}
      busy={!canStart(state)}
      hitSlop={control.hitSlop}
      style={[styles.small, { backgroundColor: fill, borderColor: border, opacity: dimOf(disabled, state) }, style]}
    >
      <Animated.View style={[styles.content, styles.tight, shake]}>
        <Mark state={state} color={ink} />
        {Icon && state === 'idle' && <Icon size={iconSize.sm} color={ink} />}
        <Text variant="label" color={ink} numberOfLines={2} style={styles.label}>
          {label}
        </Text>
      </Animated.View>
    </PressScale>
  );
}

type MorphBoxProps = {
  onPress?: () => void;
  disabled?: boolean;
  state: AsyncState;
  accessibilityLabel: string;
  fill: string;
  border?: string;
  dim: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A pill whose ground shrinks to a circle while its action runs. */
function MorphBox({ fill, border, dim, state, style, children, ...press }: MorphBoxProps) {
  const isWorking = state === 'working';
  const squeeze = useSqueeze(isWorking);
  const overhang = useSharedValue(0); // of the width over the height, at each end
  const shrinking = useAnimatedStyle(() => {
    const inset = overhang.get() * squeeze.get();
    return { left: inset, right: inset };
  });
  return (
    <PressScale
      {...press}
      accessibilityRole="button"
      busy={!canStart(state)}
      onLayout={onLaidOut(({ width, height }) => overhang.set(Math.max(0, (width - height) / 2)))}
      style={[styles.pill, { opacity: dim }, style, styles.bare]}
    >
      <Animated.View
        style={[
          styles.ground,
          { backgroundColor: fill },
          border !== undefined && { borderWidth: control.hairline, borderColor: border },
          shrinking,
        ]}
      >
        {border === undefined && <ForcedEdge corner={radius.full} />}
      </Animated.View>
      {children}
    </PressScale>
  );
}

/** From 0 for the whole pill to 1 for the circle. */
function useSqueeze(isWorking: boolean) {
  const isSmall = !useStill() && isWorking;
  const squeeze = useSharedValue(0);
  const wasSmall = useRef(false);
  useEffect(() => {
    if (isSmall === wasSmall.current) return;
    wasSmall.current = isSmall;
    squeeze.set(isSmall ? timing(1, motion.standard, motion.easeOut) : timing(0, motion.grow, motion.easeOut));
  }, [isSmall]);
  return squeeze;
}

function Mark({ state, color }: { state: AsyncState; color: string }) {
  if (state === 'working') return <Spinner color={color} />;
  return state === 'done' ? <FadingTick size={control.spinner + 2} color={color} /> : null;
}

function dimOf(disabled: boolean | undefined, state: AsyncState) {
  return disabled && state === 'idle' ? 0.45 : 1;
}

function lookOf(kind: Kind, tone: ButtonProps['tone'], c: Palette): { fill: string; border?: string; ink: string } {
  if (kind === 'primary') return { fill: c.ink, ink: c['ink.on'] };
  if (tone === 'danger') return { fill: c['bg.raised'], border: c.rust, ink: c.rust };
  if (kind === 'secondary') return { fill: c['bg.sunken'], ink: c['text.primary'] };
  return { fill: c['gold.wash'], border: c['gold.wash.rule'], ink: c['gold.text'] };
}

type AsyncButtonProps = Omit<ButtonProps, 'state' | 'onPress'> & {
  /** Fails when it throws or answers false. The caller says what went wrong. */
  onPress: () => unknown;
  workingLabel?: string;
  doneLabel?: string;
};

const shown: Record<ButtonState, AsyncState> = { idle: 'idle', busy: 'working', done: 'done', failed: 'error' };

/** Runs its action, and shows how that goes. */
export function AsyncButton({ label, workingLabel = label, doneLabel = label, onPress, ...rest }: AsyncButtonProps) {
  const run = useButtonRun();
  const state = shown[run.state];
  const labels = { idle: label, working: workingLabel, done: doneLabel, error: label };
  return <Button {...rest} label={labels[state]} state={state} onPress={() => void run.run(onPress)} />;
}

const styles = StyleSheet.create({
  pill: {
    minHeight: control.buttonMinHeight,
    paddingHorizontal: space[11],
    paddingVertical: space[3],
    alignItems: 'center',
    justifyContent: 'center',
  },
  bare: { backgroundColor: 'transparent', borderWidth: 0 },
  ground: { position: 'absolute', top: 0, bottom: 0, borderRadius: radius.full, pointerEvents: 'none' },
  small: {
    alignSelf: 'center',
    maxWidth: '100%',
    minHeight: control.touchMin,
    paddingHorizontal: space[9],
    paddingVertical: space[3],
    justifyContent: 'center',
    borderWidth: control.hairline,
    borderRadius: radius.full,
  },
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space[4], maxWidth: '100%' },
  tight: { gap: space[3] },
  hidden: { opacity: 0 },
  label: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
