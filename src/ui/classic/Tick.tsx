import { StyleSheet, View } from 'react-native';
import { type Arrival, Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { DrawnTick as Tick, TurningArc } from '@/design/motion/StateMark';
import { motion } from '@/design/tokens/motion';
import { control } from '@/design/tokens/sizes';

type TickProps = { size?: number; color: string; strokeWidth?: number };

/** A tick that draws itself. */
export function DrawnTick({ size = 16, color, strokeWidth = size < 16 ? 2 : 1.8 }: TickProps) {
  return <Tick size={size} color={color} strokeWidth={strokeWidth} by={motion.easeOut} />;
}

const faded: Arrival = {
  fromOpacity: 0,
  fromScale: 1,
  rise: 0,
  duration: motion.crossfade,
  delay: 0,
  curve: motion.easeOut,
};

/** The same, fading in where something has just been done or picked. */
export function FadingTick(tick: TickProps) {
  const still = useStill();
  return (
    <Arriving by={still ? null : faded}>
      <DrawnTick {...tick} />
    </Arriving>
  );
}

/** Turns while something is under way. A track shows the whole circle. */
export function Spinner({ size = control.spinner, ...colours }: { size?: number; color: string; track?: string }) {
  return <TurningArc size={size} {...colours} />;
}

/** A tick on a disc. */
export function TickDot({ size = 18, fill, color }: { size?: number; fill: string; color: string }) {
  return (
    <View
      aria-hidden
      style={[styles.disc, { width: size, height: size, borderRadius: size / 2, backgroundColor: fill }]}
    >
      <DrawnTick size={Math.round(size * 0.66)} color={color} strokeWidth={2.4} />
    </View>
  );
}

const styles = StyleSheet.create({ disc: { alignItems: 'center', justifyContent: 'center' } });
