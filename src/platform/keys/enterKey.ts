import type { EnterKey } from './enterKey.types';

/** On a phone, the enter key opens links by itself. */
export const enterKey: EnterKey = {};
