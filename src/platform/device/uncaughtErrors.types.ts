/**
 * Tells of every error that nothing in the app caught, and whether the app ends with it. Earlier listeners still hear
 * of them, too.
 */
export type OnUncaughtError = (listener: (error: unknown, fatal: boolean) => void) => void;
