import { useRef, useState } from 'react';

/** Runs what was confirmed. After a failure it can be tried again; once it is done, it never runs a second time. */
export function useConfirmed(action: () => Promise<boolean>) {
  const [isBusy, setBusy] = useState(false);
  const isRunning = useRef(false); // two presses can come before anything is drawn again
  function turn(on: boolean) {
    isRunning.current = on;
    setBusy(on);
  }
  async function run() {
    if (isRunning.current) return;
    turn(true);
    if (!(await action().catch(() => false))) turn(false);
  }
  return { isBusy, press: () => void run() };
}
