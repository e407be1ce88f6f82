/*
 * These tests run the lock's store and its device functions against the test environment's
 * secrets, with a clock and a front listener moved by hand. A store begins reading in start(), so
 * a test waits for ready or failed before it goes on. What is stored outlives a store, while being
 * unlocked does not; starting a second store therefore stands for a new start of the app.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import { fakeCouplesLock } from '@/platform/kept/couplesLock.fake';
import { secrets } from '@/platform/kept/secrets';
import { holdSecure, readConfig, readTries, saveLock, tryPin } from './lockDevice';
import { createLockStore } from './lockStore';

// The stored secrets are shared by all tests here, so a lock or a count left behind would change
// what the next test reads.
afterEach(async () => {
  vi.restoreAllMocks();
  for (const key of await secrets.keys()) await secrets.remove(key);
});

/**
 * Gives a running store whose time moves only through away().
 */
function started() {
  let now = 1_000_000;
  const front = createListeners<[boolean]>();
  const store = createLockStore({ now: () => now, onFrontChange: front.add });
  store.start();
  const away = (ms: number) => {
    // The store hears of leaving before the clock moves and of returning after it, so it measures
    // exactly ms.
    front.tell(false);
    now += ms;
    front.tell(true);
  };
  return { ...store, away };
}

it('opens by itself only for who has just set the lock, and shuts once they were away too long', async () => {
  const first = started();
  await vi.waitFor(() => expect(first.state.get()).toMatchObject({ ready: true, config: null }));
  await first.turnOn('ada', '0451', true);
  expect(first.state.get()).toMatchObject({ unlocked: true, config: { user: 'ada', bio: true } });
  // Exactly 30,000 ms still keeps the room open, and coming back forgets that absence. The next
  // one is counted from nothing, and a single millisecond more shuts the room.
  first.away(30_000);
  expect(first.state.get().unlocked).toBe(true);
  first.away(30_001);
  expect(first.state.get().unlocked).toBe(false);
  // Opening the first store again shows that the next one doesn't inherit this: it reads the
  // config but starts shut.
  first.unlockRoom();

  const next = started(); // the app was started anew
  await vi.waitFor(() => expect(next.state.get()).toMatchObject({ ready: true, unlocked: false }));
  expect(next.state.get().config).toEqual(first.state.get().config);
  await next.turnOff();
  expect([next.state.get().config, await readConfig()]).toEqual([null, null]);
});

it('counts wrong PINs across starts, and checks none while a wait runs', async () => {
  const config = await saveLock('ada', '0451', false);
  const answers = [];
  // All five come at time 0. The fifth completes a batch, so it answers "wait" and sets the end of
  // the wait to 30,000.
  for (let time = 1; time <= 5; time++) answers.push(await tryPin(config, '1111', 0));
  expect(answers.map((answer) => !answer.ok && answer.why)).toEqual(['wrong', 'wrong', 'wrong', 'wrong', 'wait']);
  // Even the right PIN is refused one millisecond early, and the refusal adds no failure. At
  // 30,000 the wait is over, and success sets the count back to zero.
  expect(await tryPin(config, '0451', 29_999)).toMatchObject({ ok: false, why: 'wait', tries: { failures: 5 } });
  expect(await tryPin(config, '0451', 30_000)).toEqual({ ok: true });
  expect(await readTries()).toEqual({ failures: 0, until: 0 });
});

it('keeps the room shut while the keystore fails, and reads again when asked', async () => {
  await saveLock('ada', '0451', false);
  const reports = vi.spyOn(console, 'error').mockImplementation(() => {});
  // Only the first read fails, so the later reload gets through to the stored lock. The spy must
  // be in place before started(), which reads at once.
  vi.spyOn(secrets, 'read').mockRejectedValueOnce(new Error('keystore'));
  const { state, reload } = started();
  await vi.waitFor(() => expect(state.get()).toMatchObject({ failed: true, ready: false }));
  expect(reports.mock.calls[0]?.[0]).toContain('couplesLock.read');
  // Reloading changes the state twice: first it takes the failure back, then it brings the config.
  // Neither step may show failed as true.
  const seen: boolean[] = [];
  state.subscribe(() => seen.push(state.get().failed));
  await reload();
  expect(state.get()).toMatchObject({ ready: true, failed: false, config: { user: 'ada' } });
  expect(seen).toEqual([false, false]);
});

it('reads a damaged lock as none', async () => {
  const { record } = await saveLock('ada', '0451', false);
  for (const text of ['no JSON', 'null', JSON.stringify({ user: 'ada', record: { ...record, v: 2 } })]) {
    await secrets.write('velmora.couplesLock.v1', text);
    expect(await readConfig()).toBeNull();
  }
});

it('hides the window for as long as anybody asks, on phones that can', async () => {
  vi.useFakeTimers(); // without a module it is a page, which names itself anew a moment later
  holdSecure()();
  vi.useRealTimers();
  const phone = fakeCouplesLock();
  const remove = phone.install();
  // Two holders share one window: the first turns hiding on, and the last to let go turns it off.
  const [one, two] = [holdSecure(), holdSecure()];
  one();
  // Letting go twice counts once. Otherwise the window would be shown while the second holder
  // still needs it hidden.
  one();
  expect(phone.calls).toEqual([{ method: 'setSecure', args: [true] }]);
  two();
  expect(phone.calls.slice(1)).toEqual([{ method: 'setSecure', args: [false] }]);
  remove();
});
