import type { OnUncaughtError } from './uncaughtErrors.types';

/** A page lives on after an error. */
export const onUncaughtError: OnUncaughtError = (listener) =>
  globalThis.addEventListener?.('error', ({ error, message }) => listener(error ?? message, false));
