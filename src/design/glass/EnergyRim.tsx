import { View, type ViewStyle } from 'react-native';
import { useDerivedValue } from 'react-native-reanimated';
import { mix, rgba } from '@/design/tokens/dev2Shades';
import { MovingShader, useShaderState } from '@/platform/pictures/skia';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { ENERGY, ENERGY_SKSL, energyTime } from './energy';
import { hexToRgb } from './hexToRgb';
import { useLoopTime } from '@/design/motion/useLoopTime';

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
  const isAbsent = useShaderState(ENERGY_SKSL) === 'absent';
  if (!(size > 0)) return null;
  const box = { position: 'absolute', left: -spill, top: -spill, width: side, height: side } as const;
  return (
    <View style={[box, { zIndex: 2, elevation: 2, pointerEvents: 'none' }]} aria-hidden>
      <MovingShader
        source={ENERGY_SKSL}
        uniforms={uniforms}
        otherwise={!isAbsent && <View style={standIn(size, spill, color, core)} />}
      />
    </View>
  );
}

/** The dark inside and a rim of light until the shader is there. A disc that turns dark at once blinks. */
function standIn(size: number, spill: number, color: string, core: string): ViewStyle {
  const across = size * ENERGY.rim * 1.05; // the middle of the shader's soft edge
  const from = spill + (size - across) / 2;
  return {
    position: 'absolute',
    left: from,
    top: from,
    width: across,
    height: across,
    borderRadius: across / 2,
    borderWidth: 1.5,
    borderColor: rgba(color, 0.7),
    backgroundColor: mix('#000000', core, 0.3),
  };
}
