import type { AccessibilityProps } from 'react-native';

/** What one choice of several says of itself. A phone also calls it selected; in a page a radio can only be checked. */
export function radioState(isOn: boolean): AccessibilityProps {
  return { accessibilityRole: 'radio', 'aria-checked': isOn, accessibilityState: { selected: isOn } };
}
