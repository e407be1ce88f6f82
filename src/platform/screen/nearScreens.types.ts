/**
 * Says that these screens are one press away, by their files in the route tree. Their code is then there by the time they
 * are opened.
 */
export type LoadNear = (...screens: string[]) => void;
