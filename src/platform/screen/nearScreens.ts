import type { LoadNear } from './nearScreens.types';

/** A phone has the code of all screens. */
export const loadNear: LoadNear = () => {};
