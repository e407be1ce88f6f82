import type { DimensionValue } from 'react-native';

/** How far a finger may miss a control of this size, so that it has what a finger needs. */
export const missBy = (size: DimensionValue | undefined, target = 44) =>
  typeof size === 'number' ? Math.max(0, (target - size) / 2) : 0;
