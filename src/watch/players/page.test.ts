/*
 * Checks how `followPage` turns a page's messages, loads and errors into events and scripts.
 * `open` stands in for both sides: it records each event and each script in order, and `post`
 * speaks as the page does, in JSON marked `qv: 1`. The tests then compare these records, so the
 * order of calls matters as much as their values.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DRIVE_MISSING, DRIVE_PRIVATE, DRIVE_TAKEN_DOWN, drivePreview } from '../rules/links';
import { followPage } from './page';
import type { PageEvents, PlayerEvents } from './player';

// The player compares `Date.now()` with earlier moments as well as setting timers, so both have to
// move together when a test advances the time.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A page, and everything that it tells, as its name and its values. */
function open(url = 'https://films.example/evening', start = 0) {
  const told: unknown[][] = [];
  const scripts: string[] = [];
  // Answers to whatever event name is asked for, so an event that a test didn't expect is recorded
  // too instead of throwing.
  const tell = new Proxy(
    {},
    {
      get:
        (_, name) =>
        (...values: unknown[]) =>
          void told.push([name, ...values]),
    },
  );
  const page = followPage({ url, start, events: tell as PlayerEvents & PageEvents });
  page.takeView({ run: (script) => void scripts.push(script), go: (to) => void scripts.push(`go ${to}`), back() {} });
  const post = (message: object) => page.onMessage(JSON.stringify({ qv: 1, ...message }));
  const states = () => told.filter(([name]) => name === 'onState').map(([, state, at]) => [state, at]);
  return { page, told, scripts, post, states };
}

it('tells the last of what a page says within a moment, unless it came to nothing', () => {
  const { post, states } = open();
  post({ t: 'state', p: true, at: 1 });
  vi.advanceTimersByTime(100);
  // Only 100 of the 250 ms have passed since "playing" was told, so this one is held for another
  // 150.
  post({ t: 'state', p: false, at: 2 });
  expect(states()).toEqual([['playing', 1]]);
  vi.advanceTimersByTime(200);
  expect(states()).toEqual([
    ['playing', 1],
    ['paused', 2],
  ]);
  post({ t: 'state', p: true, at: 3 });
  // Cancels the held "playing", and as "paused" was the last state told, nothing is left to tell.
  post({ t: 'state', p: false, at: 4 });
  vi.advanceTimersByTime(1_000);
  expect(states()).toHaveLength(2);
});

it('goes to its start once, and takes commands from then on, however long the page loads', () => {
  const { post, scripts, told, page } = open(undefined, 70);
  post({ t: 'ready', d: 0 });
  // A second `ready` must not seek again, or the viewer would be thrown back to 70 seconds.
  post({ t: 'ready', d: 600 });
  page.onLoaded();
  expect(scripts).toEqual([expect.stringContaining('{"t":"seek","at":70}')]);
  expect(told.filter(([name]) => name === 'onReady')).toEqual([['onReady', null]]);
});

it('follows redirects while it loads, and asks before it leaves its site afterwards', () => {
  const { page, told, scripts } = open();
  const may = (url: string) => page.mayLoad({ url });
  // Plain http is refused outright. The second address is taken as a redirect and becomes the site
  // that later addresses are measured against.
  expect([may('http://films.example/'), may('https://www.cinema.example/film')]).toEqual([false, true]);
  page.onLoaded();
  page.onLoaded();
  // The site where the page began now counts as foreign, and `intent:` is refused without asking,
  // as it isn't https.
  expect([may('https://cinema.example/next'), may('https://films.example/'), may('intent://x')]).toEqual([
    true,
    false,
    false,
  ]);
  expect(told).toEqual([
    ['onReady', null],
    ['onAway', 'https://films.example/'],
  ]);
  page.handle.go?.('javascript:alert(1)');
  page.handle.go?.('https://films.example/');
  expect(scripts).toEqual(['go https://films.example/']);
  // `go` has made this site the current one, so it may load although the first page had long
  // finished.
  expect([told.at(-1), may('https://films.example/more')]).toEqual([['onAway', null], true]);
});

it('says why Drive shows no film, and believes no other page about it', () => {
  const preview = drivePreview('0123456789');
  const drive = open(preview);
  expect(drive.page.mayLoad({ url: 'https://accounts.google.com/signin' })).toBe(false);
  drive.page.onHttpError(404, preview);
  // An error of something other than a preview says nothing about the film, so it adds no text.
  drive.page.onHttpError(404, 'https://drive.google.com/icon.png');
  drive.post({ t: 'tos' });
  expect(drive.told.map(([, text]) => text)).toEqual([DRIVE_PRIVATE, DRIVE_MISSING, DRIVE_TAKEN_DOWN]);
  const other = open();
  other.post({ t: 'tos' });
  other.page.onHttpError(404, preview);
  expect(other.told).toEqual([]);
});

it('hears little of a page that never stops talking, and all of it once it does', () => {
  const { post, told } = open();
  for (let ms = 0; ms < 3_000; ms++) {
    post({ t: 'time', at: 1 });
    vi.advanceTimersByTime(1);
  }
  // At most 50 messages in each of three seconds get through. With `onVideo` and `onTime` for each
  // and a single `onReady`, that makes 301 events at most.
  expect(told.length).toBeLessThan(400);
  // A full second after the last count began, the next message starts a new one.
  vi.advanceTimersByTime(1_000);
  post({ t: 'time', at: 7, d: 90 });
  expect(told.at(-1)).toEqual(['onTime', 7, 90, undefined]);
});
