import type { KeyboardEvent } from 'react';
import type { ViewProps } from 'react-native';
import type { Adjustable } from './adjustable.types';

const directions = new Map<string, 1 | -1>([
  ['ArrowUp', 1],
  ['ArrowRight', 1],
  ['ArrowDown', -1],
  ['ArrowLeft', -1],
]);

/** Browsers have no such gestures: the arrow keys take the steps, and Tab passes the buttons by. */
export const adjustable: Adjustable = (step, row = step) => {
  function onKeyDown(event: KeyboardEvent) {
    const direction = directions.get(event.key);
    if (!direction || event.defaultPrevented) return; // a list around it may go on with the key
    event.preventDefault(); // or the page scrolls
    (event.key === 'ArrowUp' || event.key === 'ArrowDown' ? row : step)(direction);
  }
  return {
    view: { accessibilityRole: 'adjustable', tabIndex: 0, onKeyDown } as ViewProps,
    button: { 'aria-hidden': true, tabIndex: -1 },
  };
};
