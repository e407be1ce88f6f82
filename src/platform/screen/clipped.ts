/*
 * Cuts off what stands out of a view on phones.
 */
import type { Clipped } from './clipped.types';

export const clipped: Clipped = { overflow: 'hidden' };
