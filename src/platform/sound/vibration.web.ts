import type { Vibration } from './vibration.types';

let repeating: ReturnType<typeof setInterval> | undefined;

/** Phones vibrate from a page too, once the user has touched it. Other machines stay still. */
export const vibration: Vibration = {
  start(pattern, repeat = false) {
    clearInterval(repeating);
    // A browser's patterns begin with a vibration, not with a pause.
    const steps = typeof pattern === 'number' ? [pattern] : [0, ...pattern];
    const vibrate = () => void navigator.vibrate?.(steps);
    vibrate();
    const length = steps.reduce((sum, step) => sum + step, 0);
    if (repeat && length > 0) repeating = setInterval(vibrate, length);
  },
  stop() {
    clearInterval(repeating);
    navigator.vibrate?.(0);
  },
};
