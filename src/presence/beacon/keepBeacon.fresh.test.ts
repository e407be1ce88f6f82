import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onLedgerStale } from '@/rooms/ledger/staleLedgers';
import { createStore } from '@/store';
import { keepBeacon } from './keepBeacon';
import type { BeaconOutcome } from './writePolicy';

/**
 * Mock factories are lifted above the imports, so what they use has to be lifted with them.
 */
const app = vi.hoisted(() => ({ done: [] as string[], outcome: 'written' as BeaconOutcome, onLevel: () => {} }));
vi.mock('@/platform/device/battery', () => ({
  battery: {
    onLevel(listener: () => void) {
      app.onLevel = listener;
      return () => (app.onLevel = () => {});
    },
  },
}));
vi.mock('./capture', () => ({
  async captureBeacon({ force }: { force: boolean }) {
    app.done.push(force ? 'capture by force' : 'capture');
    return app.outcome;
  },
}));
vi.mock('./beaconTask', () => ({ startBeaconTask: async () => void app.done.push('start') }));

beforeEach(() => {
  vi.useFakeTimers();
  // Assigned into the same object, because the mocks hold on to it.
  Object.assign(app, { done: [], outcome: 'written' });
});
afterEach(() => vi.useRealTimers());

it('captures before it starts the updates, and goes on every five minutes and with the battery', async () => {
  const isStale = vi.fn<() => void>();
  const releases = [onLedgerStale(isStale), keepBeacon(createStore([{ id: 'home' }]))];
  await vi.advanceTimersByTimeAsync(0);
  expect(app.done).toEqual(['capture by force', 'start']);
  expect(isStale).toHaveBeenCalledOnce();
  // After "dark" no start may follow a capture, so the log grows by two captures and nothing else.
  app.outcome = 'dark';
  await vi.advanceTimersByTimeAsync(300_000);
  app.onLevel();
  await vi.advanceTimersByTimeAsync(0);
  expect(app.done.slice(2)).toEqual(['capture', 'capture']);
  for (const release of releases) release();
  app.onLevel();
  await vi.advanceTimersByTimeAsync(300_000);
  expect(app.done).toHaveLength(4);
});

it('starts no updates for a capture that was still under way when it ended', async () => {
  // Released at once, while tellBeacon still awaits its capture; it asks isOver only afterwards.
  keepBeacon(createStore([]))();
  await vi.advanceTimersByTimeAsync(0);
  expect(app.done).toEqual(['capture by force']);
});

it('tells a new room at once, and no room again because another has gone', async () => {
  const rooms = createStore([{ id: 'home' }]);
  const release = keepBeacon(rooms);
  // Adding "new" forces a second capture; dropping "home" leaves no id that was not told before.
  for (const ids of [['home', 'new'], ['new']]) rooms.set(ids.map((id) => ({ id })));
  await vi.advanceTimersByTimeAsync(0);
  expect(app.done.filter((step) => step.startsWith('capture'))).toEqual(['capture by force', 'capture by force']);
  release();
});
