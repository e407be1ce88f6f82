import type { LoadNear } from './nearScreens.types';

/** A phone has the whole app. */
export const loadNear: LoadNear = () => {};
