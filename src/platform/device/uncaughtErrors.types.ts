/**
 * Tells of every error that nothing in the app caught, and whether the app ends with it. Whoever heard of them before
 * still does.
 */
export type OnUncaughtError = (listener: (error: unknown, fatal: boolean) => void) => void;
