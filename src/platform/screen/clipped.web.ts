/*
 * Gives browsers CSS `clip`, cast because React Native's type lacks it.
 */
import type { Clipped } from './clipped.types';

export const clipped = { overflow: 'clip' } as object as Clipped;
