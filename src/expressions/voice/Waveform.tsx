/*
 * Draws a fixed wave shape as a row of bars, either plain or live. An inactive waveform is made of
 * plain views. An active one gives each bar an animated style that reads two shared values:
 * progress, which decides its colour, and wave, which makes it breathe. The thumb reads the same
 * progress, so both move without a new render.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { roundAndRound, timing } from '@/design/motion/animations';
import { phaseDelay, WAVE_SHAPE } from '@/design/motion/maths';
import { useAwake } from '@/design/motion/useAwake';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { barsFor, shapeFor } from '../playback';

const BAR = 2;
const GAP = 2;
const HEIGHT = 24;
/**
 * Keeps quiet bars visible: a share of 0.1 would round to 2 and is drawn 3 high.
 */
const LEAST_HEIGHT = 3;
const THUMB = 10;
/** Neighbouring bars never rise together. */
const BREATHS = 7;

type Props = {
  /** To fill; without it the bars stand at their own width. */
  width?: number;
  /** Of the bars: at rest, still to come and played. The last is also the thumb's. */
  color?: string;
  dim?: string;
  played?: string;
  /** Shows how far it is. */
  active?: boolean;
  breathing?: boolean;
  dragging?: boolean;
  /** From 0 to 1. */
  progress?: SharedValue<number>;
};

/** The bars of a voice note, the same for all. */
export function Waveform({ width = 0, active = false, breathing = false, dragging = false, ...rest }: Props) {
  const { c } = useTheme();
  // Each colour falls back to an earlier one, so a caller that gives only color gets a single
  // colour throughout.
  const { color = c['rule.strong'], dim = color, played = color } = rest;
  const start = useSharedValue(0);
  // Hooks can't be called conditionally, so a value that stays at 0 is made even when the caller
  // brings its own.
  const progress = rest.progress ?? start;
  const isSeen = useAwake();
  const wave = useWave(breathing && isSeen);
  const count = width > 0 ? barsFor(width, BAR, GAP) : WAVE_SHAPE.length;
  // The last bar has no gap after it: 10 bars without a given width take 10 × 4 − 2 = 38.
  const rowWidth = width || count * (BAR + GAP) - GAP;
  const bars = shapeFor(WAVE_SHAPE, count).map((share, index) => {
    const height = Math.max(LEAST_HEIGHT, Math.round(share * HEIGHT));
    if (!active) return <View key={index} style={[styles.bar, { height, backgroundColor: color }]} />;
    // The index wraps at the shape's length, so the phases repeat in a row with more bars than
    // that.
    const phase = phaseDelay(index % WAVE_SHAPE.length, BREATHS, 1000) / 1000;
    // The middle of the bar's share of the row. With 10 bars the first turns at 0.05 and the last
    // at 0.95, so progress 0 leaves all unplayed and 1 has all played.
    const passedAt = (index + 0.5) / count;
    return <LiveBar key={index} {...{ height, phase, passedAt, dim, played, progress, wave, breathing }} />;
  });
  return (
    <View aria-hidden style={[styles.row, { width: rowWidth }]}>
      {bars}
      {active && <Thumb width={rowWidth} color={played} isHeld={dragging} progress={progress} />}
    </View>
  );
}

/** Goes from 0 to 1 and back as long as it is on. */
function useWave(isOn: boolean): SharedValue<number> {
  const wave = useSharedValue(0);
  useEffect(() => {
    if (!isOn) return;
    wave.set(roundAndRound(() => [1, 0].map((target) => timing(target, motion.wave, motion.easeOut))));
    return () => {
      // The endless animation must be stopped before the reset. Back at 0, the next run starts
      // from the same place.
      cancelAnimation(wave);
      wave.set(0);
    };
  }, [isOn]);
  return wave;
}

type BarProps = {
  height: number;
  phase: number;
  /** The progress at which it counts as played. */
  passedAt: number;
  dim: string;
  played: string;
  progress: SharedValue<number>;
  wave: SharedValue<number>;
  breathing: boolean;
};

function LiveBar({ height, phase, passedAt, dim, played, progress, wave, breathing }: BarProps) {
  const living = useAnimatedStyle(() => {
    // Going past 1 wraps to 0 without a visible jump, as the sine is 0 at both ends of the half
    // turn. With wave 0.25 and phase 0.5 the bar is drawn at about 0.87 of its height.
    const breath = ((wave.get() + phase) % 1) * Math.PI;
    return {
      backgroundColor: progress.get() > passedAt ? played : dim,
      transform: [{ scaleY: breathing ? 0.55 + 0.45 * Math.abs(Math.sin(breath)) : 1 }],
    };
  });
  return <Animated.View style={[styles.bar, { height }, living]} />;
}

type ThumbProps = { width: number; color: string; isHeld: boolean; progress: SharedValue<number> };

function Thumb({ width, color, isHeld, progress }: ThumbProps) {
  const scale = isHeld ? 1.3 : 1;
  // Half the thumb is taken off so that its centre marks the place: at 0.5 of a row 100 wide it is
  // moved by 45. The shift comes before the scale, so holding the thumb enlarges it without moving
  // it.
  const moving = useAnimatedStyle(() => ({
    transform: [{ translateX: progress.get() * width - THUMB / 2 }, { scale }],
  }));
  return <Animated.View style={[styles.thumb, { backgroundColor: color }, moving]} />;
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: HEIGHT,
    pointerEvents: 'none',
  },
  bar: { width: BAR, borderRadius: 1 },
  thumb: {
    position: 'absolute',
    left: 0,
    top: (HEIGHT - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
  },
});
