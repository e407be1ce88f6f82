/*
 * Drives the loader with promises that the test settles by hand, so that two loads can overlap and
 * end in any order. A load that was overtaken may change neither the data nor the failure flag.
 */
import { expect, it, vi } from 'vitest';
import { createAudienceLoader } from './audienceLoader';
import type { AudienceData } from './loadAudience';

it('takes only what the load that was asked for last brings', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const loads: { resolve: (data: AudienceData) => void; reject: (error: Error) => void }[] = [];
  const { state, start } = createAudienceLoader(
    () => new Promise((resolve, reject) => loads.push({ resolve, reject })),
  );
  const data = (name: string): AudienceData => ({ rooms: [], blocked: [name], tones: new Map() });
  // `start` hands back the promise of the load itself, so a rejected one needs a catch here or the
  // run would end with an unhandled rejection.
  const ask = () => void start().catch(() => {});
  // A timer fires after the waiting promise callbacks, so the loader has dealt with a settled load
  // by then.
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  ask();
  ask();
  loads[1]?.resolve(data('second'));
  loads[0]?.resolve(data('first'));
  await settled();
  expect(state.get()).toEqual({ data: data('second'), hasFailed: false });

  ask();
  ask();
  loads[2]?.reject(new Error('too late to matter'));
  await settled();
  expect(state.get().hasFailed).toBe(false);
  // Once the last load fails, the flag goes up but the data of the second load stays.
  loads[3]?.reject(new Error('offline'));
  await settled();
  expect(state.get()).toEqual({ data: data('second'), hasFailed: true });
  ask();
  expect(state.get().hasFailed).toBe(false);
  vi.restoreAllMocks();
});
