import { createListeners } from '@/listeners';

/** How long the app may be in the background before realtime is disconnected. */
export const GRACE_MS = 30_000;

type Timer = unknown;

type Options = {
  disconnect: () => void;
  reconnect: () => void;
  inFront: () => boolean;
  setTimer?: (run: () => void, ms: number) => Timer;
  clearTimer?: (timer: Timer) => void;
};

/**
 * Keeps realtime connected in front and for a while after, and longer while anybody holds it, as a call does.
 */
export function createRealtimePause({
  disconnect,
  reconnect,
  inFront,
  setTimer = setTimeout,
  clearTimer = (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
}: Options) {
  const holds = new Set<symbol>();
  const resumed = createListeners<[wasDisconnected: boolean]>();
  let isPaused = false;
  let grace: Timer = null;

  function stopGrace() {
    if (grace !== null) clearTimer(grace);
    grace = null;
  }

  function background() {
    stopGrace();
    if (isPaused || holds.size > 0) return;
    grace = setTimer(() => {
      grace = null;
      if (holds.size > 0 || inFront()) return;
      isPaused = true;
      disconnect();
    }, GRACE_MS);
  }

  function front() {
    stopGrace();
    const wasDisconnected = isPaused;
    isPaused = false;
    reconnect();
    resumed.tell(wasDisconnected);
  }

  function hold(): () => void {
    const token = Symbol('hold');
    holds.add(token);
    stopGrace();
    if (isPaused) front();
    return () => {
      if (holds.delete(token) && !inFront()) background();
    };
  }

  return {
    background,
    front,
    hold,
    paused: () => isPaused,
    onResume: (callback: (wasDisconnected: boolean) => void) => resumed.add(callback, callback),
  };
}
