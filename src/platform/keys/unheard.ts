/*
 * Takes a pressable away from focus and screen readers on a phone.
 */
import type { Unheard } from './unheard.types';

export const unheard: Unheard = { accessible: false, focusable: false, importantForAccessibility: 'no' };
