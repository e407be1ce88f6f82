import type { KeyboardEvent } from 'react';
import type { EnterKey } from './enterKey.types';

/** The library lets the enter key press whole blocks only, and none that are links. */
export const enterKey = {
  onKeyDown({ key, repeat, currentTarget }: KeyboardEvent<HTMLElement>) {
    if (key === 'Enter' && !repeat) currentTarget.click();
  },
} as EnterKey;
