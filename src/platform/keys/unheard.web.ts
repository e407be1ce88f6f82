import type { Unheard } from './unheard.types';

/** Without an index of its own it can't take the focus at all, which a window gives to the first thing that can. */
export const unheard = { 'aria-hidden': true, tabIndex: null } as object as Unheard;
