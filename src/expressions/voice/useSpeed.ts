import { storage } from '@/platform/kept/storage';
import type { KeyValueStorage } from '@/platform/kept/storage.types';
import { createStore, useStore } from '@/store';
import { parseSpeed, type Speed } from '../playback';

/** How fast one kind of recording plays, everywhere in the app, as this phone's user last chose. */
export function createSpeed(kind: 'voice' | 'video', { read, write }: Pick<KeyValueStorage, 'read' | 'write'>) {
  const key = `velmora.speed.${kind}`;
  const speed = createStore<Speed>(1);
  let isAsked = false;
  let isChosen = false;

  async function load() {
    if (isAsked) return;
    isAsked = true;
    const stored = await read(key).catch(() => null);
    if (!isChosen) speed.set(parseSpeed(stored));
  }

  return {
    get: speed.get,
    set(next: Speed) {
      isChosen = true;
      speed.set(next);
      write(key, String(next)).catch(() => {});
    },
    subscribe(listener: () => void) {
      void load();
      return speed.subscribe(listener);
    },
  };
}

export const speeds = { voice: createSpeed('voice', storage), video: createSpeed('video', storage) };

/** The speed of a kind, and a function that changes it for every player of that kind. */
export function useSpeed(kind: keyof typeof speeds): [speed: Speed, setSpeed: (speed: Speed) => void] {
  const speed = speeds[kind];
  return [useStore(speed), speed.set];
}
