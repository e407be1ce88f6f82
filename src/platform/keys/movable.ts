/*
 * Offers a view's four moves as accessibility actions and turns the one that comes back into a
 * single step along one axis.
 */
import type { Movable } from './movable.types';

const WAYS = [
  { name: 'left', label: 'Move left', right: -1, down: 0 },
  { name: 'right', label: 'Move right', right: 1, down: 0 },
  { name: 'up', label: 'Move up', right: 0, down: -1 },
  { name: 'down', label: 'Move down', right: 0, down: 1 },
];

/** A screen reader offers the steps among its actions. */
export const movable: Movable = (move) => ({
  accessibilityActions: WAYS.map(({ name, label }) => ({ name, label })),
  onAccessibilityAction({ nativeEvent: { actionName } }) {
    const way = WAYS.find(({ name }) => name === actionName);
    // An unknown name moves nothing; 'up' calls `move(0, -1)`, as down counts positive.
    if (way) move(way.right, way.down);
  },
});
