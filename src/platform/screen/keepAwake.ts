import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';
import { callSound } from '../sound/callSound';
import type { KeepAwake } from './keepAwake.types';

const TAG = 'velmora';
/** Sooner than any screen turns off. */
const AGAIN_MS = 10_000;

let holds = 0;
let again: ReturnType<typeof setInterval> | undefined;

/**
 * Calls turn the same switch of the phone: on when they begin, and off when they end, whoever else wants it on. So it
 * is left to a running call, and turned on anew afterwards. The library takes it for on until it is turned off, which
 * therefore comes first.
 */
async function hold() {
  if (callSound.get()) return;
  try {
    await deactivateKeepAwake(TAG);
    if (holds > 0) await activateKeepAwakeAsync(TAG);
  } catch {
    // The app's window is gone, and the switch with it.
  }
}

export const keepAwake: KeepAwake = () => {
  let isHeld = true;
  if (holds++ === 0) {
    void hold();
    again = setInterval(hold, AGAIN_MS);
  }
  return () => {
    if (!isHeld) return;
    isHeld = false;
    if (--holds > 0) return;
    clearInterval(again);
    void hold();
  };
};
