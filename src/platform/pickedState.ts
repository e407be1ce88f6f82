/*
 * Tells screen readers which button is picked, as its selected state.
 */
import type { PickedState } from './pickedState.types';

export const pickedState: PickedState = (isPicked) => ({ 'aria-selected': isPicked });
