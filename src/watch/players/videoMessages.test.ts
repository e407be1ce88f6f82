/*
 * Feeds the reader of the YouTube page's messages one message at a time and compares the one event
 * that comes of it, with its values, or checks that none does. The rows cover each known state,
 * missing or odd numbers, the error codes and text that is no message.
 */
import { expect, it } from 'vitest';
import type { PlayerEvents } from './player';
import { hearVideo } from './videoMessages';

const ONLY_THERE = 'This video can only be played on YouTube. Try another link.';
const BROKEN = "YouTube couldn't play this video. Try another link.";

// The state "constructor" would be found on a plain object by inheritance; the lookup has to miss
// it.
it.each<[object | string, unknown[] | null]>([
  [{ t: 'ready', d: 0 }, ['onReady', null]],
  [{ t: 'ready', d: 90.5 }, ['onReady', 90.5]],
  [{ t: 'state', s: -1, at: 0 }, ['onState', 'unstarted', 0]],
  [{ t: 'state', s: 5, at: 4 }, ['onState', 'unstarted', 4]],
  [{ t: 'state', s: 3, at: 4 }, ['onState', 'loading', 4]],
  [{ t: 'state', s: 1, at: 4 }, ['onState', 'playing', 4]],
  [{ t: 'state', s: 2, at: 4 }, ['onState', 'paused', 4]],
  [{ t: 'state', s: 0, at: 4 }, ['onEnd']],
  [{ t: 'state', s: 'constructor', at: 4 }, null],
  [{ t: 'state', s: 1, at: -4 }, null],
  [{ t: 'time', at: 4, d: 9, r: 1.05 }, ['onTime', 4, 9, 1.05]],
  [{ t: 'time', at: 4, r: 3 }, ['onTime', 4, null, undefined]],
  [{ t: 'time', at: '4' }, null],
  [{ t: 'error', code: 153 }, ['onError', ONLY_THERE]],
  [{ t: 'error', code: 2 }, ['onError', BROKEN]],
  [{ t: 'error' }, ['onError', BROKEN]],
  [{ t: 'error', code: 'unreached' }, ['onError', "YouTube didn't answer. Check your connection."]],
  [{ t: 'ready', d: 9, x: 'x'.repeat(200) }, null],
  ['{', null],
  ['null', null],
])('reads what the page with YouTube’s player posts: %j', (message, heard) => {
  const told: unknown[][] = [];
  const events = new Proxy(
    {},
    {
      // Answers to whatever name is asked for, so an event that nobody expected is recorded too
      // and fails the comparison.
      get:
        (_, name) =>
        (...values: unknown[]) =>
          void told.push([name, ...values]),
    },
  );
  hearVideo(typeof message === 'string' ? message : JSON.stringify(message), events as PlayerEvents);
  expect(told).toEqual(heard ? [heard] : []);
});
