import { useRef, useState } from 'react';

/** Runs one of several actions at a time. `running` names it. Each tells of its own failures. */
export function useOneAtATime<Name extends string>() {
  const [running, setRunning] = useState<Name | null>(null);
  const isRunning = useRef(false); // two presses can come before anything is drawn again
  async function run(name: Name, action: () => Promise<void>): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setRunning(name);
    await action();
    isRunning.current = false;
    setRunning(null);
  }
  return { running, run };
}
