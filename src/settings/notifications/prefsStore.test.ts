/*
 * Drives the store by hand: each read and write stays open until the test answers it, so that
 * failures and overlaps happen in a chosen order. The tests check what is shown, what is sent and
 * what the status says at each point. Reads and writes are addressed by their index in order of
 * asking, starting at 0.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_PREFS, type NotificationPrefs } from './notificationPrefs';
import { createPrefs } from './prefsStore';

// Failures are part of these tests, so console.error is muted for each and restored after it.
beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => void vi.restoreAllMocks());

const STORED = { ...DEFAULT_PREFS, quietOn: true, quietStart: 60, tz: 'Europe/Oslo' };

/** Choices on a line on which every answer waits until it is let through. */
function open() {
  // Answering with null makes that read fail.
  const reads: ((answer: NotificationPrefs | null) => void)[] = [];
  const writes: { prefs: Partial<NotificationPrefs>; end(isSaved: boolean): void }[] = [];
  const store = createPrefs({
    read: () =>
      new Promise((resolve, reject) =>
        reads.push((answer) => (answer ? resolve(answer) : reject(new Error('offline')))),
      ),
    write: (prefs) =>
      new Promise((resolve, reject) =>
        writes.push({ prefs, end: (isSaved) => (isSaved ? resolve() : reject(new Error('offline'))) }),
      ),
    phoneTimeZone: () => 'Asia/Tokyo',
  });
  // A timer fires after the promise steps already queued, so the store has caught up by then.
  const settle = () => new Promise((resolve) => setTimeout(resolve));
  return {
    ...store,
    writes,
    asked: () => reads.length,
    // Settles first because the request may not have been made yet, and a missing index would be
    // passed over in silence; settles again so that the outcome can be checked.
    async answer(read: number, prefs: NotificationPrefs | null) {
      await settle();
      reads[read]?.(prefs);
      await settle();
    },
    async end(write: number, isSaved: boolean) {
      await settle();
      writes[write]?.end(isSaved);
      await settle();
    },
  };
}

it('writes nothing before it knows what is stored, and then only what was changed', async () => {
  const { prefs, status, update, retry, reload, writes, answer, end } = open();
  void reload();
  await answer(0, null);
  expect(status.get()).toEqual({ loading: false, loadFailed: true, save: 'idle' });

  // Nothing is known yet, so this change triggers a second read. That fails too, so calls goes
  // back to true and nothing is written.
  update({ calls: false });
  await answer(1, null);
  expect([prefs.get().calls, writes.length]).toEqual([true, 0]);
  expect(status.get()).toEqual({ loading: false, loadFailed: true, save: 'failed' });

  void reload();
  await answer(2, STORED);
  // The failed change was kept, and is sent now that the read has succeeded. The phone's zone goes
  // along with it.
  retry();
  await end(0, true);
  expect(writes.map((write) => write.prefs)).toEqual([{ calls: false, tz: 'Asia/Tokyo' }]);
  expect(prefs.get()).toEqual({ ...STORED, calls: false });
  expect(status.get()).toEqual({ loading: false, loadFailed: false, save: 'saved' });
});

// Two reloads and a change need the stored row at the same time, and all three must share one
// read.
it('reads once for two screens that open together, and for a change meanwhile', async () => {
  const { update, reload, writes, answer, asked } = open();
  void reload();
  void reload();
  update({ calls: false });
  await answer(0, STORED);
  expect([asked(), writes[0]?.prefs]).toEqual([1, { calls: false, tz: 'Asia/Tokyo' }]);
});

// Shown is calls, then flares; both are stored as true. The second patch holds both changes, as
// the first was still being saved. If just the second fails, calls stays false and flares returns
// to true.
it.each([
  { first: true, second: true, shown: [false, false], save: 'saved' },
  { first: false, second: true, shown: [false, false], save: 'saved' }, // the second one carries the first
  { first: true, second: false, shown: [false, true], save: 'failed' },
  { first: false, second: false, shown: [true, true], save: 'failed' },
])(
  'after two quick changes, saved $first and $second, shows what is stored',
  async ({ first, second, shown, save }) => {
    const { prefs, status, update, retry, reload, answer, end } = open();
    void reload();
    await answer(0, STORED);
    const switches = () => [prefs.get().calls, prefs.get().flares];
    update({ calls: false });
    update({ flares: false });
    expect([switches(), status.get().save]).toEqual([[false, false], 'saving']);
    await end(0, first);
    // The first outcome does not show in the status, since a later save is still under way.
    expect([switches(), status.get().save]).toEqual([[false, false], 'saving']);
    await end(1, second);
    expect([switches(), status.get().save]).toEqual([shown, save]);
    // After a failure, one retry sends both changes together.
    if (second) return;
    retry();
    await end(2, true);
    expect([switches(), status.get().save]).toEqual([[false, false], 'saved']);
  },
);

it('says that something was saved only to the screen where that happened', async () => {
  const { status, update, reload, answer, end } = open();
  void reload();
  await answer(0, STORED);
  update({ calls: false });
  await end(0, true);
  expect(status.get().save).toBe('saved');
  // Checked without waiting: the reload clears "saved" at once, before its read is answered.
  void reload();
  expect(status.get().save).toBe('idle');
});
