/*
 * Draws the three short effects of a replay over the board: a seed in flight, a glow where it
 * lands, and the number gained. Each runs one shared value from its mount and derives its whole
 * look from that. Their lengths have to agree with the times in replay.ts and useReplay.ts, which
 * decide when the next effect begins and when a gain goes away.
 */
import { useEffect } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { after, inSequence, timing } from '@/design/motion/animations';
import { curve } from '@/design/motion/motionTokens';
import { rgba } from '@/design/tokens/dev2Shades';
import { DEV2_AYO } from '@/design/tokens/gameColours';
import { GText } from '@/games/kit/look/GText';
import { AYO_SEEDS } from '@/games/kit/pieces/ayoPictures';
import type { Hollow, Point } from './ayoLayout';
import { STEP_MS } from './replay';

/**
 * Longer than the 380 ms of a step, so a glow can outlast its moment; useReplay keeps the last
 * pulse until another seed falls.
 */
const PULSE_MS = 532;

// Each plays once, from when it is first drawn.

type StoneProps = { from: Point; to: Point; size: number; variant: number };

/** A seed on its way, in an arc. */
export function FlyingStone({ from, to, size, variant }: StoneProps) {
  const progress = useSharedValue(0);
  // The flight takes as long as its moment in the replay, so the stone arrives as the next board
  // shows it. New points alone don't start it again: another stone needs another key.
  useEffect(() => void progress.set(timing(1, STEP_MS, curve.settle)), [progress]);
  const moved = useAnimatedStyle(() => {
    const way = progress.get();
    // Runs 0, 1, 0 along the way. Halfway, a seed of 20 is 32 higher and 1.3 times as large. Half
    // the size comes off because the points are middles, while the view starts from its corner.
    const arc = Math.sin(Math.PI * way);
    return {
      transform: [
        { translateX: from.x + (to.x - from.x) * way - size / 2 },
        { translateY: from.y + (to.y - from.y) * way - size / 2 - 1.6 * size * arc },
        { scale: 1 + 0.3 * arc },
      ],
    };
  });
  return (
    <Animated.View aria-hidden style={[styles.over, moved]}>
      <Image source={AYO_SEEDS[variant]} fadeDuration={0} style={{ width: size, height: size }} />
    </Animated.View>
  );
}

/** Where a seed has just fallen. */
export function PitPulse({ at: { x, y, rx, ry } }: { at: Hollow }) {
  const progress = useSharedValue(0);
  useEffect(() => void progress.set(timing(1, PULSE_MS, curve.settle)), [progress]);
  const faded = useAnimatedStyle(() => ({
    opacity: 1 - progress.get(),
    transform: [{ scale: 1 + 0.12 * progress.get() }],
  }));
  const place = { left: x - rx, top: y - ry, width: 2 * rx, height: 2 * ry };
  return <Animated.View aria-hidden style={[styles.pulse, place, faded]} />;
}

type GainProps = { at: Point; seeds: number; /** What the whole move has brought. */ big: boolean };

export function GainLabel({ at, seeds, big }: GainProps) {
  const value = useSharedValue(0);
  // Comes in for 260 ms, waits 800 and goes in 400: 1,460 in all, just within the 1,500 after
  // which useReplay drops the gain.
  useEffect(
    () => void value.set(inSequence(timing(1, 260, curve.easeOut), after(800, timing(2, 400, curve.linear)))),
    [value],
  );
  const shown = useAnimatedStyle(() => {
    // From 0 to 1 it appears and from 1 to 2 it fades, rising 14 in each half; it grows only in
    // the first.
    const now = value.get();
    return {
      opacity: now <= 1 ? now : 2 - now,
      transform: [{ translateY: -14 * now }, { scale: 0.6 + 0.4 * Math.min(1, now) }],
    };
  });
  // The 40 is half the width in styles.gain, which keeps the label centred; change them together.
  return (
    <Animated.View aria-hidden style={[styles.gain, { left: at.x - 40, top: at.y - 18 }, shown]}>
      <View style={[styles.pill, { height: big ? 34 : 28 }]}>
        <GText size={big ? 22 : 17} weight="700" color={DEV2_AYO.warm} allowFontScaling={false}>
          +{seeds}
        </GText>
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  over: { position: 'absolute', left: 0, top: 0, pointerEvents: 'none' },
  pulse: {
    position: 'absolute',
    borderRadius: 999,
    backgroundColor: rgba(DEV2_AYO.warm, 0.28),
    pointerEvents: 'none',
  },
  gain: { position: 'absolute', width: 80, alignItems: 'center', pointerEvents: 'none' },
  pill: {
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: 999,
    backgroundColor: rgba(DEV2_AYO.black, 0.7),
  },
});
