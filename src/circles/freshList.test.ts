/*
 * Checks how `createFreshList` times its reads and which answers it lets through. `open` leaves
 * every read pending until the test answers it by number, counted from 0. The clock is faked, and
 * `document` is replaced so that a test can hide the page.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createFreshList } from './freshList';

const page = { visibilityState: 'visible', addEventListener: () => {}, removeEventListener: () => {} };

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('document', page);
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  // All tests share the one object, so a hidden page would carry over.
  page.visibilityState = 'visible';
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

function open() {
  const reads: ((answer: string[] | Error) => void)[] = [];
  const read = () =>
    new Promise<string[]>((resolve, reject) => {
      reads.push((answer) => (answer instanceof Error ? reject(answer) : resolve(answer)));
    });
  return {
    ...createFreshList(read, 'test.read'),
    asked: () => reads.length,
    // Settles one read and lets its callbacks run before the test looks at the state.
    async answer(nth: number, answer: string[] | Error) {
      reads[nth]?.(answer);
      await vi.advanceTimersByTimeAsync(0);
    },
  };
}

it('reads every 8 s while its screen shows, and not behind other apps', async () => {
  const fresh = open();
  const release = fresh.start();
  await vi.advanceTimersByTimeAsync(16_000);
  // Reads at 0, 8 and 16 s.
  expect(fresh.asked()).toBe(3);
  page.visibilityState = 'hidden';
  await vi.advanceTimersByTimeAsync(80_000);
  expect(fresh.asked()).toBe(3);
  // Visible again before the release, so that only the release can explain why no read follows.
  page.visibilityState = 'visible';
  release();
  await vi.advanceTimersByTimeAsync(80_000);
  expect(fresh.asked()).toBe(3);
});

it('shows slow answers as they come, but never an older one after a newer one', async () => {
  const fresh = open();
  const release = fresh.start();
  // Four reads are under way by now, from 0, 8, 16 and 24 s.
  await vi.advanceTimersByTimeAsync(24_000);
  await fresh.answer(0, ['a']);
  expect(fresh.state.get().list).toEqual(['a']);
  await fresh.answer(2, []);
  // The second read was asked before the third, which has already answered, so its list is
  // dropped.
  await fresh.answer(1, ['a']);
  expect(fresh.state.get().list).toEqual([]);
  release();
  // The release sets `answered` to 4 + 1 = 5, and this is the fourth read, so it comes too late.
  await fresh.answer(3, ['too late']);
  expect(fresh.state.get().list).toEqual([]);
  fresh.start();
  // The fifth read equals that mark and isn't below it, so a new start is heard again.
  await fresh.answer(4, ['b']);
  expect(fresh.state.get().list).toEqual(['b']);
});

it('keeps what it has when a read fails, and says so until the next good one', async () => {
  const fresh = open();
  fresh.start();
  await fresh.answer(0, new Error('no answer'));
  // `list` stays null, which tells a failed first read from an empty list.
  expect(fresh.state.get()).toEqual({ list: null, failed: true });
  void fresh.load();
  await fresh.answer(1, ['a']);
  expect(fresh.state.get()).toEqual({ list: ['a'], failed: false });
  void fresh.load();
  await fresh.answer(2, new Error('no answer'));
  // The old list survives the failure; only the flag changes.
  expect(fresh.state.get()).toEqual({ list: ['a'], failed: true });
});
