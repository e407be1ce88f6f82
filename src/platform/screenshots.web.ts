import type { PreventScreenshots } from './screenshots.types';

/** A page has no say in who takes pictures of it. */
export const preventScreenshots: PreventScreenshots = () => () => {};
