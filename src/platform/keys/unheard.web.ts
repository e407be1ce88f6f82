import type { Unheard } from './unheard.types';

/** Without a `tabIndex` it never takes the focus. A window would otherwise give it that as the first thing inside. */
export const unheard = { 'aria-hidden': true, tabIndex: null } as object as Unheard;
