/*
 * Draws the classic button in three kinds and keeps its look in step with the action behind it.
 * `AsyncButton` runs the action and turns the run's state into a `state` and a label for `Button`,
 * which can also be given a state directly. A tertiary one shows its spinner beside the label. The
 * others keep their content in place but unseen, while the ground behind it shrinks to a circle
 * around the spinner. Two shared values drive that: one holds how far the ground can draw in, the
 * other how much of it applies now.
 */
import { type ReactElement, useEffect, useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { useButtonRun } from '@/design/motion/buttonRun';
import { useShake } from '@/design/motion/classic/feedback';
import { PressScale } from '@/design/motion/classic/PressScale';
import type { AsyncState } from '@/design/motion/maths';
import type { ButtonState } from '@/design/motion/motionTokens';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import type { Palette } from '@/design/tokens/palette';
import { control, icon as iconSize, radius, space } from '@/design/tokens/sizes';
import { classicText } from '@/design/type/classicText';
import type { Icon } from '../icon';
import { ForcedEdge } from '../parts/ForcedEdge';
import { PillBox, PillWords } from '../parts/PillBox';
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

/**
 * Moving between tertiary and another kind swaps the component, so React mounts the button anew
 * and a running animation is lost.
 */
export function Button({ kind = 'primary', ...props }: ButtonProps) {
  return kind === 'tertiary' ? <SmallButton {...props} /> : <FilledButton {...props} kind={kind} />;
}

/**
 * `children` is taken out here so that it doesn't reach `PillBox` with the rest. The style goes
 * along whole, since this kind has no separate ground behind the box.
 */
function SmallButton({ tone, state = 'idle', icon, children: _children, ...box }: ButtonProps) {
  const { fill, border, ink } = lookOf('tertiary', tone, useTheme().c);
  const look = { ...pressed(state), box: [styles.small, { backgroundColor: fill, borderColor: border }], reach: 60 };
  return (
    <PillBox {...box} look={look} busy={state === 'working'}>
      <Content label={box.label} icon={icon} state={state} ink={ink} style={styles.tight} />
    </PillBox>
  );
}

function FilledButton({ kind = 'primary', tone, state = 'idle', icon, children, ...box }: ButtonProps) {
  const { c } = useTheme();
  const look = lookOf(kind, tone, c);
  // The ground is drawn apart from the box, so a colour in the caller's style is handed to it, and
  // `styles.bare` comes last to keep the box itself clear. A colour that isn't a string falls back
  // to the kind's own.
  const { backgroundColor, borderColor } = StyleSheet.flatten(box.style) ?? {};
  const ink = backgroundColor === c.gold ? c['bg.page'] : look.ink; // in dark colours the accent is too light for white
  const isWorking = state === 'working';
  // A pill of 200 by 52 gets (200 - 52) / 2 = 74, and with 74 gone at each end a circle of 52 is
  // left. It is 0 before the first layout, and stays 0 where the button is taller than wide.
  const overhang = useSharedValue(0); // of the width over the height, at each end
  const content = { label: box.label, icon, ink };
  return (
    <PillBox
      {...box}
      look={{ ...pressed(state), box: styles.pill }}
      busy={isWorking}
      onLayout={onLaidOut(({ width, height }) => overhang.set(Math.max(0, (width - height) / 2)))}
      style={[box.style, styles.bare]}
      ground={
        <Ground
          fill={typeof backgroundColor === 'string' ? backgroundColor : look.fill}
          border={typeof borderColor === 'string' ? borderColor : look.border}
          isSmall={isWorking}
          overhang={overhang}
        />
      }
    >
      <Content {...content} state={isWorking ? 'idle' : state} style={isWorking && styles.hidden}>
        {children}
      </Content>
      {isWorking && (
        <View style={styles.centre}>
          <Spinner color={ink} />
        </View>
      )}
    </PillBox>
  );
}

/** How it answers a finger. One that is at work, or has just been, is never dim. */
const pressed = (state: AsyncState) => ({ press: PressScale, dim: state === 'idle' ? 0.45 : 1 });

type ContentProps = Pick<ButtonProps, 'label' | 'icon' | 'children' | 'style'> & { state: AsyncState; ink: string };

/**
 * The icon shows only in `idle`, so a tick takes its place when the action is done. A filled
 * button at work passes `idle` here: its hidden content then keeps its size, and the pill's width
 * doesn't jump.
 */
function Content({ label, icon: Icon, state, ink, style, children }: ContentProps) {
  const shake = useShake(state === 'error');
  return (
    <Animated.View style={[styles.content, style, shake]}>
      {state === 'working' && <Spinner color={ink} />}
      {state === 'done' && <FadingTick size={control.spinner + 2} color={ink} />}
      {children ?? (
        <>
          {Icon && state === 'idle' && <Icon size={iconSize.sm} color={ink} />}
          <PillWords ink={ink} style={classicText('label')}>
            {label}
          </PillWords>
        </>
      )}
    </Animated.View>
  );
}

type GroundProps = { fill: string; border?: string; isSmall: boolean; overhang: SharedValue<number> };

/** Shrinks to a circle while the action runs. */
function Ground({ fill, border, isSmall, overhang }: GroundProps) {
  const squeeze = useSqueeze(isSmall);
  const shrinking = useAnimatedStyle(() => {
    const inset = overhang.get() * squeeze.get();
    return { left: inset, right: inset };
  });
  const edge = border !== undefined && { borderWidth: control.hairline, borderColor: border };
  return (
    <Animated.View style={[styles.ground, { backgroundColor: fill }, edge, shrinking]}>
      {!edge && <ForcedEdge corner={radius.full} />}
    </Animated.View>
  );
}

/** From 0 for the whole pill to 1 for the circle. */
function useSqueeze(isWorking: boolean) {
  // With reduced motion the ground stays a whole pill, and the spinner alone shows the work.
  const isSmall = !useStill() && isWorking;
  const squeeze = useSharedValue(0);
  const wasSmall = useRef(false);
  useEffect(() => {
    // A button mounted at rest has nothing to play, and this keeps the effect from starting a move
    // from 0 to 0.
    if (isSmall === wasSmall.current) return;
    wasSmall.current = isSmall;
    squeeze.set(isSmall ? timing(1, motion.standard, motion.easeOut) : timing(0, motion.grow, motion.easeOut));
  }, [isSmall]);
  return squeeze;
}

/**
 * The order of the tests counts. Primary comes before danger and so ignores the tone; danger comes
 * before the rest, so a secondary and a tertiary button in danger have the same colours.
 */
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

/**
 * `Record` makes the compiler ask for an entry here when the run gains a state.
 */
const shown: Record<ButtonState, AsyncState> = { idle: 'idle', busy: 'working', done: 'done', failed: 'error' };

/** Runs its action, and shows how that goes. */
export function AsyncButton({ label, workingLabel = label, doneLabel = label, onPress, ...rest }: AsyncButtonProps) {
  const run = useButtonRun();
  const state = shown[run.state];
  // A failure has no label of its own: it shows the plain one, and the content shakes.
  const labels = { idle: label, working: workingLabel, done: doneLabel, error: label };
  return <Button {...rest} label={labels[state]} state={state} onPress={() => void run.run(onPress)} />;
}

const styles = StyleSheet.create({
  pill: {
    minHeight: control.buttonMinHeight,
    paddingHorizontal: space[11],
    paddingVertical: space[3],
  },
  bare: { backgroundColor: 'transparent', borderWidth: 0 },
  ground: { position: 'absolute', top: 0, bottom: 0, borderRadius: radius.full, pointerEvents: 'none' },
  small: {
    alignSelf: 'center',
    minHeight: control.touchMin,
    paddingHorizontal: space[9],
    paddingVertical: space[3],
    borderWidth: control.hairline,
  },
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space[4], maxWidth: '100%' },
  tight: { gap: space[3] },
  hidden: { opacity: 0 },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
