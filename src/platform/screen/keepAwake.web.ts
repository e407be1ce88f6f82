import { onFrontChange } from '../background/foreground';
import type { KeepAwake } from './keepAwake.types';

/** Browsers let the screen turn off again whenever the page is hidden, and some don't keep it on at all. */
export const keepAwake: KeepAwake = () => {
  let lock = take();
  const release = onFrontChange((inFront) => {
    if (inFront) lock = take();
  });
  return () => {
    release();
    void lock.then((held) => held?.release());
  };
};

const take = async () => navigator.wakeLock?.request('screen').catch(() => {}); // as on a low battery
