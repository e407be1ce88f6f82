/** The colour family that a person is drawn in. */
export type ToneKey = 'sage' | 'rose' | 'sand' | 'ink' | 'gold' | 'neutral';
