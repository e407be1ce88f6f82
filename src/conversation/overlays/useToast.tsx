/*
 * Keeps one message in a store and clears it after `holdMs`. The hook renders whatever the store
 * holds, and stops the timer on unmount.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { motion } from '@/design/tokens/motion';
import { createStore, useStore } from '@/store';
import { Toast } from './Toast';

function createToast(holdMs: number) {
  const message = createStore<string | null>(null);
  let hiding: ReturnType<typeof setTimeout> | undefined;
  return {
    message,
    show(text: string) {
      // Without this, the timer of an earlier message would cut the new one short.
      clearTimeout(hiding);
      message.set(text);
      hiding = setTimeout(() => message.set(null), holdMs);
    },
    stop: () => clearTimeout(hiding),
  };
}

/** A few words that float over a screen for a moment. `place` is where their strip stands. */
export function useToast(
  place: StyleProp<ViewStyle>,
  holdMs: number = motion.toastHold,
): { toast: ReactNode; show: (message: string) => void } {
  // Created on the first render only, so `show` stays the same function and a later `holdMs` has
  // no effect.
  const [{ message, show, stop }] = useState(() => createToast(holdMs));
  useEffect(() => stop, [stop]);
  return { toast: <Toast message={useStore(message)} place={place} />, show };
}
