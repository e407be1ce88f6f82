import type { EnterKey } from './enterKey.types';

/** A phone does so by itself. */
export const enterKey: EnterKey = {};
