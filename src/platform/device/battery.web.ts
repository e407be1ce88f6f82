/*
 * Reads the battery from the browser's manager, which is asked for anew on each call and may be
 * missing.
 */
import type { Battery } from './battery.types';

type BatteryManager = EventTarget & { level: number };

/** Some browsers tell the level; none tells whether a battery saver is on. */
export const battery: Battery = {
  level: async () => (await manager())?.level ?? null,
  isSaving: async () => false,
  onLevel(listener) {
    const released = new AbortController();
    // The signal also covers a release before the answer: a listener given an aborted signal is
    // not added at all.
    void manager().then((found) => found?.addEventListener('levelchange', listener, { signal: released.signal }));
    return () => released.abort();
  },
  onSaving: () => () => {},
};

async function manager(): Promise<BatteryManager | undefined> {
  const browser: Navigator & { getBattery?(): Promise<BatteryManager> } = navigator;
  return browser.getBattery?.();
}
