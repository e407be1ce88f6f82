/*
 * Runs the launch veil on fake timers with stubbed parts, from waiting through playing and lifting
 * to done. startApp imports the modules, mounts a veil and hands back its controls; a test then
 * calls decide, marks the first screen and moves the clock to just before and just after a change.
 * What has launched and whether the first screen stands are kept in modules, so a run lasts until
 * they are reset.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

beforeEach(() => {
  vi.useFakeTimers();
  vi.resetModules(); // each test is a run of the app
});
afterEach(() => void vi.useRealTimers());

async function startApp({ opened = false, still = false, markAge = 0 } = {}) {
  // Both imports come after the reset, so the mark that a test sets is the one its veil listens
  // to.
  const { createLaunchVeil } = await import('./launchVeil');
  const { markFirstScreen } = await import('@/firstScreen');
  const hideSplashScreen = vi.fn<() => Promise<void>>(async () => {});
  const wasOpened = vi.fn<() => Promise<boolean>>(async () => opened);
  // Called again, it makes a second veil in the same run, as when the whole app is drawn anew.
  const cover = () => {
    const veil = createLaunchVeil({ wasOpened, isStill: () => still, hideSplashScreen, markAge: () => markAge });
    // start() runs at once, so the 1500 ms that the veil waits for an appearance count from here.
    return { ...veil, release: veil.start() };
  };
  return { ...cover(), cover, markFirstScreen, hideSplashScreen, wasOpened };
}

it('plays until its mark has stood for a moment, however early the first screen comes, and then fades away', async () => {
  const { phase, decide, markFirstScreen, hideSplashScreen } = await startApp();
  expect([phase.get(), hideSplashScreen.mock.calls.length]).toEqual(['wait', 0]);
  await decide();
  expect([phase.get(), hideSplashScreen.mock.calls.length]).toEqual(['play', 1]);
  vi.advanceTimersByTime(200);
  markFirstScreen();
  // The mark needs 680 ms: 200 went by before the first screen and 479 pass now, which leaves one.
  vi.advanceTimersByTime(479);
  expect(phase.get()).toBe('play');
  vi.advanceTimersByTime(1);
  expect(phase.get()).toBe('lift');
  // The fade takes 220 ms, so 219 still show it and one more ends it.
  vi.advanceTimersByTime(219);
  expect(phase.get()).toBe('lift');
  vi.advanceTimersByTime(1);
  expect(phase.get()).toBe('done');
});

it('plays on where the mark was seen before', async () => {
  const { phase, decide, markFirstScreen } = await startApp({ markAge: 500 });
  markFirstScreen();
  await decide();
  // 500 of the 680 ms were seen before the veil, so 180 are left.
  vi.advanceTimersByTime(179);
  expect(phase.get()).toBe('play');
  vi.advanceTimersByTime(1);
  expect(phase.get()).toBe('lift');
});

it('waits for the first screen, but not for ever', async () => {
  const { phase, decide } = await startApp();
  await decide();
  // The 4000 ms of holding begin when the mark is done at 680 ms, not when the veil starts to
  // play.
  vi.advanceTimersByTime(680 + 3999);
  expect(phase.get()).toBe('play');
  vi.advanceTimersByTime(1);
  expect(phase.get()).toBe('lift');
});

it('shows at once what a link or a notification opened', async () => {
  const { phase, decide, hideSplashScreen } = await startApp({ opened: true });
  await decide();
  expect([phase.get(), hideSplashScreen.mock.calls.length]).toEqual(['done', 1]);
});

it('neither moves nor asks how the app was opened under reduced motion', async () => {
  const { phase, decide, markFirstScreen, wasOpened } = await startApp({ opened: true, still: true });
  await decide();
  expect(phase.get()).toBe('play');
  // Under reduced motion the mark is done after 0 ms, so only the first screen is missing here.
  // Without a fade the phase then goes from play straight to done.
  vi.advanceTimersByTime(1000);
  expect(phase.get()).toBe('play');
  markFirstScreen();
  expect(phase.get()).toBe('done');
  expect(wasOpened).not.toHaveBeenCalled();
});

it('gives up on an appearance that does not load, and does not play when it comes after all', async () => {
  const { phase, decide, hideSplashScreen } = await startApp();
  vi.advanceTimersByTime(1499);
  expect(phase.get()).toBe('wait');
  vi.advanceTimersByTime(1);
  // Giving up has already marked the run as launched, so this returns at once and the splash
  // screen is hidden once, not twice.
  await decide();
  expect([phase.get(), hideSplashScreen.mock.calls.length]).toEqual(['done', 1]);
});

// At 0 ms the veil still plays; at 700 the mark is done at 680 and it is already lifting. A call
// ends both.
it.each([0, 700])('makes way for a call that comes %s ms into its play', async (ms) => {
  const { phase, decide, markFirstScreen, follow } = await startApp();
  await decide();
  markFirstScreen();
  // Shares its first letters with "/call/" but is no call, so the veil stays.
  follow('/calendar');
  vi.advanceTimersByTime(ms);
  expect(phase.get()).not.toBe('done');
  follow('/call/incoming');
  expect(phase.get()).toBe('done');
});

it('plays once in a run, and leaves no timer behind', async () => {
  const { cover, decide, release } = await startApp();
  await decide();
  release();
  expect(vi.getTimerCount()).toBe(0);
  // This veil starts as done because the run has launched, so start() sets no timer and decide()
  // changes nothing.
  const next = cover();
  await next.decide();
  expect([next.phase.get(), vi.getTimerCount()]).toEqual(['done', 0]);
});
