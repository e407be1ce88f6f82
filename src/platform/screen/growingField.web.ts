/*
 * Sizes a field by its content through CSS, which takes a cast here.
 */
import type { GrowingField } from './growingField.types';

export const growingField = { fieldSizing: 'content' } as GrowingField;
