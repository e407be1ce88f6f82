import { createContext, useContext } from 'react';
import type { View } from 'react-native';
import type { AnimatedRef, SharedValue } from 'react-native-reanimated';
import type { Uniforms } from '@/platform/pictures/skia.types';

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
  /**
   * Whether glass over it can be a `GlassPane`. While a browser still loads the drawing engine it is one already, so
   * that the views on it stay where they are when the engine arrives.
   */
  takesPanes: boolean;
};

export const GroundContext = createContext<GroundHandle | null>(null);

/** Whether glass here is a `GlassPane`. */
export function useHasGround(): boolean {
  return useContext(GroundContext)?.takesPanes ?? false;
}
