import type { KeyboardEvent } from 'react';
import type { SpaceKey } from './spaceKey.types';

/** What the space bar can't press by itself: the library lets it press buttons only. */
const others = ['switch', 'checkbox', 'radio', 'tab'];

export const spaceKey = {
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const { key, repeat, target, currentTarget } = event;
    if (key !== ' ' || target !== currentTarget || !others.includes(currentTarget.getAttribute('role') ?? '')) return;
    event.preventDefault(); // or the page scrolls
    if (!repeat) currentTarget.click();
  },
} as SpaceKey;
