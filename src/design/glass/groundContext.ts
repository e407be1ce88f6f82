import { createContext, useContext } from 'react';
import type { View } from 'react-native';
import type { AnimatedRef, SharedValue } from 'react-native-reanimated';
import { useShaderState } from '@/platform/skia';
import type { Uniforms } from '@/platform/skia.types';
import { PANE_SKSL } from './groundShader';

/** What a moving ground tells the glass above it. */
export type GroundHandle = {
  /** Seconds into the ground's loop. */
  time: SharedValue<number>;
  /** Width and height in dp. */
  size: SharedValue<number[]>;
  /** The ground's view, from which panes measure where they are. */
  ref: AnimatedRef<View>;
  /** The shader's values but for time and size. */
  colours: Uniforms;
  /** Whether anybody can see the screen. */
  awake: boolean;
};

export const GroundContext = createContext<GroundHandle | null>(null);

/**
 * Whether glass here is a `GlassPane`. While a browser still loads the drawing engine it is one already, so that the
 * views on it stay where they are when the engine arrives.
 */
export function useHasGround(): boolean {
  const ground = useContext(GroundContext);
  return useShaderState(PANE_SKSL) !== 'absent' && ground !== null;
}
