import { useRef, useState } from 'react';
import { screenReader } from '@/platform/keys/screenReader';
import { useCalls } from '../CallContext';

const NOT_ON = "Your camera didn't turn on. Check Velmora can use the camera, then try again.";

/** Turns the user's camera on and off, one wish at a time: it can wait for the user's permission. */
export function useCamera() {
  const { setCamera } = useCalls();
  const [error, setError] = useState<string | null>(null);
  const isTurning = useRef(false);

  async function turn(on: boolean) {
    if (isTurning.current) return;
    isTurning.current = true;
    setError(null);
    const isDone = await setCamera(on).finally(() => void (isTurning.current = false));
    const why = on && !isDone ? NOT_ON : null;
    setError(why);
    screenReader.announce(why ?? (on ? 'Camera on' : 'Camera off'));
  }
  return { turn, error };
}
