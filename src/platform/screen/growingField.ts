import type { GrowingField } from './growingField.types';

/** On a phone, such fields grow by themselves. */
export const growingField: GrowingField = {};
