/*
 * Puts a listener in front of the engine's global error handler, and does nothing where there is
 * no ErrorUtils.
 */
import type { ErrorUtils } from 'react-native';
import type { OnUncaughtError } from './uncaughtErrors.types';

export const onUncaughtError: OnUncaughtError = (listener) => {
  const engine = (globalThis as { ErrorUtils?: ErrorUtils }).ErrorUtils;
  // Read before the new handler is set, which would otherwise call itself without end.
  const previous = engine?.getGlobalHandler();
  engine?.setGlobalHandler((error, fatal) => {
    listener(error, Boolean(fatal));
    previous?.(error, fatal);
  });
};
