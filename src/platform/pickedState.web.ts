import type { AccessibilityProps } from 'react-native';
import type { PickedState } from './pickedState.types';

/** In a page a button can be pressed in, but not selected. */
export const pickedState: PickedState = (isPicked) => ({ 'aria-pressed': isPicked }) as AccessibilityProps;
