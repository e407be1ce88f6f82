import { oneOf } from './fields';

/** The colour family that a person is drawn in. */
export type ToneKey = 'sage' | 'rose' | 'sand' | 'ink' | 'gold' | 'neutral';

const TONE_KEYS: readonly ToneKey[] = ['sage', 'rose', 'sand', 'ink', 'gold', 'neutral'];

/** A row's tone; an unknown one is neutral. */
export const toneOf = (value: unknown): ToneKey => oneOf(TONE_KEYS, value) ?? 'neutral';
