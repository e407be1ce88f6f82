import type { SpaceKey } from './spaceKey.types';

/** On a phone, the space bar presses things by itself. */
export const spaceKey: SpaceKey = {};
