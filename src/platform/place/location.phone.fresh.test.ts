/*
 * Checks how starting, stopping and measuring behave on a phone whose notice outlasts a restart of
 * its updates. The mocked expo-location writes to the shared `phone` record, which the tests read
 * and which is reset before each of them.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { location } from './location.ts';
import type { UpdateSettings } from './location.types';

/** A phone that shows a notice as long as updates that want one run, and is told only of changes made in front. */
const phone = vi.hoisted(() => ({ runs: false, notice: null as string | null }));

// Vitest moves these mocks above the imports, which is why `phone` is made in `vi.hoisted`.
vi.mock('../background/tasks', () => ({ tasks: {} }));
vi.mock('expo-location', () => ({
  LocationAccuracy: {},
  LocationActivityType: {},
  hasServicesEnabledAsync: null,
  // Two hours behind the phone's clock, so a fix that kept this timestamp would miss the minute
  // allowed in the last test.
  getCurrentPositionAsync: async () => ({ coords: {}, timestamp: Date.now() - 7_200_000 }),
  hasStartedLocationUpdatesAsync: async () => phone.runs,
  async startLocationUpdatesAsync(_: string, options: { foregroundService?: { notificationTitle: string } }) {
    phone.runs = true;
    // Without a new title the old notice stays, so only a stop in between takes it away.
    phone.notice = options.foregroundService?.notificationTitle ?? phone.notice;
  },
  async stopLocationUpdatesAsync() {
    // Makes a needless stop fail, so `stopUpdates` has to ask first whether updates run.
    if (!phone.runs) throw new Error('There is no such task.');
    Object.assign(phone, { runs: false, notice: null });
  },
}));

const still: UpdateSettings = {
  accuracy: 'balanced',
  minDistance: 100,
  minTime: 300_000,
  deferDistance: 100,
  deferTime: 300_000,
  mayPause: true,
  notice: null,
};

beforeEach(() => void Object.assign(phone, { runs: false, notice: null }));

it('takes the notice away when the next updates want none', async () => {
  await location.startUpdates('beacon', { ...still, notice: { title: 'On the move', body: '' } });
  expect(phone).toEqual({ runs: true, notice: 'On the move' });
  await location.startUpdates('beacon', still);
  expect(phone).toEqual({ runs: true, notice: null });
});

it('stops updates that run, and leaves it at that when none do', async () => {
  await location.startUpdates('beacon', still);
  await location.stopUpdates('beacon');
  expect(phone.runs).toBe(false);
  // Passes by not throwing, as the mock rejects a stop when nothing runs.
  await location.stopUpdates('beacon');
});

it('finds the place now, also on a phone whose clock is ahead of the satellites', async () => {
  expect(Date.now() - (await location.current('high')).at).toBeLessThan(60_000);
});
