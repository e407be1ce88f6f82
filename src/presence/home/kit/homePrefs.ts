import { fieldsIn, oneOf } from '@/backend/models/fields';
import { storage } from '@/platform/kept/storage';
import type { KeyValueStorage } from '@/platform/kept/storage.types';
import { createStore, useStore } from '@/store';

/** How the home tab is arranged on this phone, whoever is signed in. */
export type HomePrefs = {
  /** What it starts with: the people, or the chats. */
  layout: 'circle' | 'chat';
  moments: boolean;
  /** The picture of who is how close. */
  map: boolean;
  /** Exact distances are told in metres, however long. */
  exact: boolean;
  battery: boolean;
  lights: boolean;
  /** Puts paused people last. */
  hidePaused: boolean;
};

const KEY = 'velmora.homePrefs.v1';

const DEFAULTS: HomePrefs = {
  layout: 'circle',
  moments: true,
  map: true,
  exact: true,
  battery: true,
  lights: true,
  hidePaused: false,
};

/** Reads what is stored choice by choice: one that makes no sense takes its default. */
export function parseHomePrefs(text: string | null): HomePrefs {
  const stored = fieldsIn(text);
  const flag = (key: Exclude<keyof HomePrefs, 'layout'>) => {
    const value = stored[key];
    return typeof value === 'boolean' ? value : DEFAULTS[key];
  };
  return {
    layout: oneOf(['circle', 'chat'], stored.layout) ?? DEFAULTS.layout,
    moments: flag('moments'),
    map: flag('map'),
    exact: flag('exact'),
    battery: flag('battery'),
    lights: flag('lights'),
    hidePaused: flag('hidePaused'),
  };
}

/** Reads the stored choices for whoever follows them first. */
export function createHomePrefs(kept: Pick<KeyValueStorage, 'read' | 'write'>) {
  const prefs = createStore(DEFAULTS);
  let changes: Partial<HomePrefs> = {};
  let reading: Promise<void> | undefined;

  function read(): Promise<void> {
    reading ??= kept.read(KEY).then(
      (text) => {
        if (text !== null) prefs.set({ ...parseHomePrefs(text), ...changes });
      },
      () => {}, // then those that show are all there is to know
    );
    return reading;
  }

  return {
    get: prefs.get,
    subscribe(listener: () => void) {
      void read();
      return prefs.subscribe(listener);
    },
    async change(change: Partial<HomePrefs>) {
      changes = { ...changes, ...change };
      prefs.set({ ...prefs.get(), ...change });
      await read(); // or the write would replace the choices that are still being read by defaults
      await kept.write(KEY, JSON.stringify(prefs.get())).catch(() => {}); // they hold until the app is closed
    },
  };
}

const homePrefs = createHomePrefs(storage);

/** The choices, and what changes some of them. */
export const useHomePrefs = () => [useStore(homePrefs), homePrefs.change] as const;
