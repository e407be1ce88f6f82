import type { OwnColours } from './ownColours.types';

/** A phone replaces none. */
export const ownColours: OwnColours = {};
