import type { SpaceKey } from './spaceKey.types';

/** A phone does so by itself. */
export const spaceKey: SpaceKey = {};
