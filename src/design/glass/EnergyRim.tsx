import { View } from 'react-native';
import { useDerivedValue } from 'react-native-reanimated';
import { MovingShader } from '@/platform/skia';
import type { Uniforms } from '@/platform/skia.types';
import { ENERGY, ENERGY_SKSL, energyTime } from './energy';
import { hexToRgb } from './hexToRgb';
import { useLoopTime } from './useLoopTime';

type Props = {
  /** Diameter of the circle, which is the parent's and of this size. */
  size: number;
  /** Hex colours of the light and of what it surrounds. */
  color: string;
  core: string;
  /** Stops it where it is. */
  paused?: boolean;
};

const { stray, strand, gain, smoke, bloom, period } = ENERGY;
const fixed = { stray, strand, gain, smoke, bloom, period, rimAt: ENERGY.rim, haloGain: ENERGY.halo };

/** Threads of light that wander around a circle. */
export function EnergyRim({ size, color, core, paused = false }: Props) {
  const time = useLoopTime({ tick: energyTime, still: ENERGY.stillTime, paused });
  const spill = Math.round(size * ENERGY.spill);
  const side = size + 2 * spill;
  const rim = { ...fixed, res: [side, side], radius: size / 2, tint: hexToRgb(color), core: hexToRgb(core) };
  const uniforms = useDerivedValue((): Uniforms => ({ ...rim, time: time.get() }));
  if (!(size > 0)) return null;
  const box = { position: 'absolute', left: -spill, top: -spill, width: side, height: side } as const;
  return (
    <View style={[box, { zIndex: 2, elevation: 2, pointerEvents: 'none' }]} aria-hidden>
      <MovingShader source={ENERGY_SKSL} uniforms={uniforms} />
    </View>
  );
}
