import type { KeyboardEvent } from 'react';
import type { ViewProps } from 'react-native';
import { ARROWS } from '../browser/arrows';
import type { Movable } from './movable.types';

/** Browsers have no such actions: the arrow keys take the steps. */
export const movable: Movable = (move) =>
  ({
    tabIndex: 0,
    onKeyDown(event: KeyboardEvent) {
      const way = ARROWS.get(event.key);
      if (!way) return;
      event.preventDefault(); // or the page scrolls
      move(way.right, way.down);
    },
  }) as ViewProps;
