import type { ReactNode } from 'react';

/** A parsed Lottie file. */
export type Animation = { layers: readonly unknown[] };

/** It fills its parent, whole and in proportion, and plays at once. */
export type VectorAnimationProps = {
  animation: Animation;
  /** Whether it starts over at its end. */
  loop: boolean;
  /** Each change plays it from its start. */
  replay: number;
  /** Shows until it can be drawn, and for good where it can't. */
  otherwise: ReactNode;
};
