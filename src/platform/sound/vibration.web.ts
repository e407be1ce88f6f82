import type { Vibration } from './vibration.types';

/** Phones vibrate from a page too, once the user has touched it. Other machines stay still. */
export const vibration: Vibration = { start: (ms) => void navigator.vibrate?.(ms) };
