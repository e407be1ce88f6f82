import type { LoadNear } from './nearScreens.types';

let load = (_screen: string) => {};

/** The route tree stands above everything, so whoever holds it says how its screens are loaded. */
export const loadsBy = (way: typeof load) => void (load = way);

export const loadNear: LoadNear = (...screens) => screens.forEach((screen) => load(screen));
