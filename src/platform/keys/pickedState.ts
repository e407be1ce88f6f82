import type { AccessibilityProps } from 'react-native';

/** What a button among others tells of being the picked one. A phone calls that selected, a browser pressed. */
export function pickedState(isPicked: boolean): AccessibilityProps {
  const state = { accessibilityState: { selected: isPicked }, 'aria-pressed': isPicked };
  return state;
}
