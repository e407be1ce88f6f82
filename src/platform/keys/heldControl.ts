/*
 * Gives a control that is held by finger a button role and one labelled action, which a screen
 * reader triggers in place of holding.
 */
import type { HeldControl } from './heldControl.types';

export const heldControl: HeldControl = (label, onPress) => ({
  accessible: true,
  accessibilityRole: 'button',
  accessibilityActions: [{ name: 'activate', label }],
  onAccessibilityAction: onPress,
});
