/*
 * Keeps one message in a store made once per mounted component and clears it after a hold time.
 * The hook follows the store for the element it returns, while `show` stays the same function
 * across renders.
 */
import { type ReactNode, useEffect, useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { motion } from '@/design/tokens/motion';
import { createStore, useStore } from '@/store';
import { Toast } from './Toast';

function createToast() {
  const message = createStore<string | null>(null);
  let hiding: ReturnType<typeof setTimeout> | undefined;
  return {
    message,
    show(text: string) {
      // Otherwise the timer of the message before would blank this one too early.
      clearTimeout(hiding);
      message.set(text);
      hiding = setTimeout(() => message.set(null), motion.toastHold);
    },
    stop: () => clearTimeout(hiding),
  };
}

/** A few words that float over a screen for a moment. `place` is where their strip stands. */
export function useToast(place: StyleProp<ViewStyle>): { toast: ReactNode; show: (message: string) => void } {
  const [{ message, show, stop }] = useState(createToast);
  useEffect(() => stop, [stop]);
  return { toast: <Toast message={useStore(message)} place={place} />, show };
}
