import type { GrowingField } from './growingField.types';

/** A phone's fields do so by themselves. */
export const growingField: GrowingField = {};
