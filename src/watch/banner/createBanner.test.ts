/*
 * Runs the banner's store against a made-up phone and a clock that the tests move. `phone()`
 * starts the store, keeps the listener it hands over, and returns `hear`, which plays an event
 * from the room, and `line`, which gives the words on show or null. Stopping comes before the real
 * timers return, so that the store's interval is cleared on the clock that made it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { bannerLine } from '../rules/banner';
import type { WatchEvent, WatchItem } from '../watch';
import { type BannerCalls, createBanner } from './createBanner';

const film = (videoId: string, title: string | null): WatchItem => ({ source: 'youtube', videoId, url: null, title });
const load = (item: WatchItem, by = 'noor'): WatchEvent => ({ kind: 'load', by, name: 'Noor', item, at: 0 });

let stop = () => {};
beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  stop();
  vi.useRealTimers();
});

/** The user's phone, which shows another screen. */
function phone() {
  let hear = (_event: WatchEvent) => {};
  // Looked up at each call, so a test can change it after the start.
  const at = { isInFront: true, watchOpen: null as string | null, isDark: false };
  const calls: BannerCalls = {
    watchLine(_room, _me, onEvent) {
      hear = onEvent;
      return { close: () => {}, status: () => 'joined', send: () => {} };
    },
    describeItem: async () => ({ title: 'The lake', thumbnail: null, sourceName: null }),
    isInFront: () => at.isInFront,
    watchOpenFor: () => at.watchOpen,
    report: () => {},
  };
  const banner = createBanner({ roomId: 'us', me: 'ada' }, calls);
  stop = banner.start(() => at.isDark);
  const line = () => {
    const shown = banner.shown.get();
    return shown && bannerLine(shown);
  };
  return { at, banner, line, hear: (event: WatchEvent) => hear(event) };
}

// The first line is read before the promise of `describeItem` has settled, hence "a video". Ticks
// come each second, and the one at 14 + 1 = 15 s takes the banner away.
it('tells for a while what the partner has started, by its name once that is known', async () => {
  const { hear, line } = phone();
  hear(load(film('lake', null)));
  expect(line()).toBe('Noor is watching a video. Join them');
  await vi.advanceTimersByTimeAsync(14_000);
  expect(line()).toBe('Noor is watching The lake. Join them');
  await vi.advanceTimersByTimeAsync(1_000);
  expect(line()).toBeNull();
});

it('goes when the partner pauses, and when the user is there already', async () => {
  const { at, hear, line } = phone();
  hear(load(film('lake', 'The lake')));
  hear({ kind: 'pause', by: 'noor', name: 'Noor', at: 3 });
  expect(line()).toBeNull();
  hear(load(film('lake', 'The lake')));
  // No event tells the store of this: the next tick, within 1 s, finds the room open.
  at.watchOpen = 'us';
  await vi.advanceTimersByTimeAsync(1_000);
  expect(line()).toBeNull();
});

it.each([
  ['is in another app', { isInFront: false }, 'noor'],
  ['has this room open', { watchOpen: 'us' }, 'noor'],
  ['has gone dark', { isDark: true }, 'noor'],
  ['started it on another phone', {}, 'ada'],
])('says nothing while the user %s', (_why, where, by) => {
  const { at, hear, line } = phone();
  Object.assign(at, where);
  hear(load(film('lake', 'The lake'), by));
  expect(line()).toBeNull();
});

// Dismissed keys sit in the module and can outlast a test, so this one sends away a film that no
// other test loads.
it('never tells again of what the user has sent away', () => {
  const { banner, hear, line } = phone();
  hear(load(film('hill', 'The hill')));
  banner.dismiss();
  hear(load(film('hill', 'The hill')));
  expect(line()).toBeNull();
  hear(load(film('lake', 'The lake')));
  expect(line()).toBe('Noor is watching The lake. Join them');
});
