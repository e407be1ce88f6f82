import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { after, timing } from '@/design/motion/animations';
import { curve, dur } from '@/design/motion/motionTokens';
import { useMotion } from '@/design/motion/useMotion';
import { DIE_SPRITE_SCALE, DIE_THROW_COLS, DIE_THROW_FRAMES, DIE_THROW_MS, DIE_THROW_ROWS } from './dieFrames';
import { DIE_REST, DIE_THROW } from './diePictures';
import { dieAtFirst, faceOfDie, nextDie } from './dieState';

type Props = {
  value?: number | null;
  /** A throw was asked for, and its face is still to come. */
  rolling?: boolean;
  /** Names one throw; another name throws the die anew. Without one it follows its value. */
  rollKey?: string | null;
  /** Before the throw, in ms. */
  delay?: number;
  /** Isn't there before its first throw. */
  rollIn?: boolean;
  /** The side of its box; its picture reaches beyond. */
  size?: number;
  onLanded?: () => void;
};

/** One throw, until it has been told as landed. */
type Throw = { endsAt: number };

/** A die that is really thrown: a film that ends on its face. */
export function Die3D(props: Props) {
  const { value, rolling = false, rollKey = null, delay = 0, rollIn = false, size = 96, onLanded } = props;
  const { travel } = useMotion();
  const ask = { face: faceOfDie(value), rollKey, rolling };
  const state = useRef(dieAtFirst(ask, rollIn));
  const [face, setFace] = useState(rollIn ? null : ask.face);
  const [thrown, setThrown] = useState<Throw | null>(null);
  const progress = useSharedValue(1);
  const lift = useSharedValue(0);

  const land = useEffectEvent(() => {
    progress.set(1);
    setThrown(null);
    onLanded?.();
  });

  const cast = useEffectEvent(() => {
    lift.set(0);
    if (!travel) return land();
    progress.set(0);
    progress.set(after(delay, timing(1, DIE_THROW_MS, curve.linear)));
    setThrown({ endsAt: Date.now() + delay + DIE_THROW_MS });
  });

  const follow = useEffectEvent(() => {
    const next = nextDie(state.current, ask, !travel);
    state.current = next.state;
    for (const move of next.moves) {
      if (move.kind === 'lift') lift.set(timing(1, dur.base, curve.easeOut));
      else if (move.kind === 'drop') lift.set(timing(0, dur.base, curve.settle));
      else setFace(move.face);
      if (move.kind === 'throw') cast();
      else if (move.kind === 'show') progress.set(1); // another face can't end the throw that is under way
    }
  });
  useEffect(follow, [ask.face, rollKey, rolling, travel]);

  // By the clock, not by the end of the animation: one that is cut off by another app would never tell.
  useEffect(() => {
    if (!thrown) return;
    const timer = setTimeout(land, Math.max(0, thrown.endsAt - Date.now()));
    return () => clearTimeout(timer);
  }, [thrown]);

  const label = rolling ? 'The die is rolling' : face ? `A die showing ${face}` : 'A die';
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLiveRegion="polite"
      accessibilityLabel={label}
      style={{ width: size, height: size }}
    >
      {face && <Window face={face} isThrown={thrown !== null} size={size} progress={progress} lift={lift} />}
    </View>
  );
}

type WindowProps = {
  face: number;
  isThrown: boolean;
  size: number;
  progress: SharedValue<number>;
  lift: SharedValue<number>;
};

/** Shows one frame of the sheet, or the die at rest. A sheet takes 29 MB, so it is there only for a throw. */
function Window({ face, isThrown, size, progress, lift }: WindowProps) {
  const side = size * DIE_SPRITE_SCALE;
  const lifted = useAnimatedStyle(() => ({
    opacity: 1 - lift.get(),
    transform: [{ translateY: -0.6 * size * lift.get() }, { scale: 1 + 0.18 * lift.get() }],
  }));
  const sheet = useAnimatedStyle(() => {
    const frame = Math.min(DIE_THROW_FRAMES - 1, Math.max(0, Math.floor(progress.get() * DIE_THROW_FRAMES)));
    return {
      opacity: progress.get() < 1 ? 1 : 0,
      transform: [
        { translateX: -(frame % DIE_THROW_COLS) * side },
        { translateY: -Math.floor(frame / DIE_THROW_COLS) * side },
      ],
    };
  });
  const rest = useAnimatedStyle(() => ({ opacity: progress.get() < 1 ? 0 : 1 }));
  const place = { width: side, height: side, left: (size - side) / 2, top: (size - side) / 2 };
  return (
    <Animated.View style={[styles.window, place, lifted]}>
      {isThrown && (
        <Animated.View style={[styles.layer, sheet]}>
          <Image
            source={DIE_THROW[face - 1]}
            resizeMethod="none" // Android would shrink it to 2048 pixels
            fadeDuration={0}
            style={{ width: side * DIE_THROW_COLS, height: side * DIE_THROW_ROWS }}
          />
        </Animated.View>
      )}
      <Animated.View style={[styles.layer, rest]}>
        <Image source={DIE_REST[face - 1]} fadeDuration={0} style={{ width: side, height: side }} />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  window: { position: 'absolute', overflow: 'hidden', pointerEvents: 'none' },
  layer: { position: 'absolute', left: 0, top: 0 },
});
