import { beforeEach, expect, it, vi } from 'vitest';

const START = Date.UTC(2027, 0, 1);

/** The module as a start of the app finds it. The phone's storage stays. */
async function start() {
  const { storage } = await import('@/platform/kept/storage');
  vi.resetModules();
  vi.doMock('@/platform/kept/storage', () => ({ storage }));
  return import('./reopening');
}

beforeEach(() => void vi.useFakeTimers({ now: START, toFake: ['Date'] }));

it.each([
  [0, '/thread/1'],
  [30_000, '/thread/1'],
  [30_001, null],
  [-1, null], // the clock was set back
])('opens the screen of before when the app is back after %i ms: %s', async (ms, path) => {
  await (await start()).noteReopening('/thread/1');
  vi.setSystemTime(START + ms);
  const { reopenedAt } = await start();
  expect([await reopenedAt(), await reopenedAt()]).toEqual([path, path]);
  expect(await (await start()).reopenedAt()).toBeNull();
});
