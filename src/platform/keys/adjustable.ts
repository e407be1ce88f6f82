import type { Adjustable } from './adjustable.types';

/** A screen reader offers the two steps as gestures. */
export const adjustable: Adjustable = (step) => ({
  view: {
    accessible: true,
    accessibilityRole: 'adjustable',
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 1 : -1),
  },
  button: { 'aria-hidden': true },
});
