import type { LoadNear } from './nearScreens.types';

let load = (_screen: string) => {};

/** Takes the way to load a screen's code from whoever holds the route tree, which nothing here may import. */
export const loadsBy = (way: typeof load) => void (load = way);

export const loadNear: LoadNear = (...screens) => screens.forEach((screen) => load(screen));
