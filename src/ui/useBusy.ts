import { useRef, useState } from 'react';

/** Runs an action that may take its time, and nothing else meanwhile. The action tells of its own failures. */
export function useBusy(action?: () => unknown) {
  const [busy, setBusy] = useState(false);
  const isRunning = useRef(false); // two presses can come before anything is drawn again
  function turn(on: boolean) {
    isRunning.current = on;
    setBusy(on);
  }
  function press() {
    if (isRunning.current) return;
    const outcome = action?.();
    if (!isPromise(outcome)) return;
    turn(true);
    const end = () => turn(false);
    outcome.then(end, end);
  }
  return { busy, press };
}

function isPromise(value: unknown): value is PromiseLike<unknown> {
  return typeof value === 'object' && value !== null && 'then' in value && typeof value.then === 'function';
}
