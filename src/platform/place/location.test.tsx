/*
 * Tries `location` and `permissions` in a real browser, whose place and permission the tests set
 * from outside. The newest fix is kept by the module and outlives a test, so the first test has to
 * run before anything else has measured. Each test sets the permission before it asks for
 * anything.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { answerPermission, command } from '../device/browserUnderTest.fake';
import { location } from './location';
import type { FixDelivery, UpdateSettings } from './location.types';
import { permissions } from '../device/permissions';

const place = (latitude: number, longitude: number) =>
  command('Emulation.setGeolocationOverride', { latitude, longitude, accuracy: 10 });
const answer = (setting: 'granted' | 'denied' | 'prompt') => answerPermission('geolocation', setting);

/** The browser passes a move on when it sees fit. */
const patience = { timeout: 10_000 };

// Ends updates that a failed test would leave to the next one, and does nothing where none were
// started.
afterEach(() => location.stopUpdates('test'));

it('finds the place, and knows it afterwards for as long as it is fresh', async () => {
  await answer('granted');
  await place(52.52, 13.4);
  // Nothing has been measured in this page yet, so there is nothing to know.
  expect(await location.lastKnown(60_000)).toBeNull();
  expect(await location.current('high')).toMatchObject({ latitude: 52.52, longitude: 13.4, accuracy: 10 });
  expect(await location.lastKnown(60_000)).toMatchObject({ latitude: 52.52 });
  // Even a fix that is 0 ms old is older than -1 allows.
  expect(await location.lastKnown(-1)).toBeNull();
});

it('tells the place again and again, also when it stays the same', async () => {
  await answer('granted');
  await place(52.52, 13.4);
  const heard = vi.fn<() => void>();
  // The first fix is told before `watch` resolves; the timer brings the others, about every 50 ms.
  const release = await location.watch(50, heard);
  await vi.waitUntil(() => heard.mock.calls.length >= 3, patience);
  release();
  const { length } = heard.mock.calls;
  // Six times the interval, long enough for a timer that still runs to show itself.
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(heard).toHaveBeenCalledTimes(length);
  await answer('denied');
  // The first measuring fails, so `watch` rejects before it has set a timer.
  await expect(location.watch(50, heard)).rejects.toThrow('denied');
});

it('hands a task the moves that are far enough, until it is stopped', async () => {
  await answer('granted');
  await place(52.52, 13.4);
  const run = vi.fn<(delivery: FixDelivery) => Promise<void>>(async () => {});
  location.defineUpdates('test', run);
  const settings: UpdateSettings = {
    accuracy: 'high',
    minDistance: 100,
    minTime: 0,
    deferDistance: 0,
    deferTime: 0,
    mayPause: false,
    notice: null,
  };
  await location.startUpdates('test', settings);
  expect(await location.hasUpdates('test')).toBe(true);
  // The first fix is handed over at any distance, as there is none before it to compare with.
  await vi.waitUntil(() => run.mock.calls.length === 1, patience);
  await place(52.5205, 13.4); // 56 metres
  // Waits until the short move has been heard, or the next place might replace it before it was
  // weighed. It becomes the last known place although the task doesn't get it.
  await vi.waitUntil(async () => (await location.lastKnown(60_000))?.latitude === 52.5205, patience);
  // Distance counts from the last fix handed over, at 52.52: 0.002 degrees are about 222 metres,
  // more than the 100 asked for.
  await place(52.522, 13.4);
  await vi.waitUntil(() => run.mock.calls.length === 2, patience);
  expect(run.mock.lastCall?.[0]).toMatchObject({ ok: true, fixes: [{ latitude: 52.522 }] });
  await location.stopUpdates('test');
  expect(await location.hasUpdates('test')).toBe(false);
});

it('tells a refusal for good from a question still open', async () => {
  await answer('prompt');
  expect(await permissions.read('location')).toEqual({ granted: false, mayAsk: true });
  await answer('denied');
  expect(await permissions.ask('location')).toEqual({ granted: false, mayAsk: false });
  await expect(location.current('balanced')).rejects.toThrow('denied');
});

it('has the answer of a user whose machine never finds its place', async () => {
  await answer('prompt');
  // Grants the permission but finds no place: a caller that set a timeout hears of it afterwards
  // as code 3, and one that set none hears nothing.
  const look = vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((_, fail, options) => {
    void answer('granted').then(() => {
      if (options?.timeout) setTimeout(() => fail?.({ code: 3 } as GeolocationPositionError), options.timeout);
    });
  });
  expect(await permissions.ask('location')).toMatchObject({ granted: true });
  look.mockRestore();
});
