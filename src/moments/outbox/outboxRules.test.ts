/*
 * Checks the pure rules of the outbox: retry times, restoring a stored queue, progress and the
 * one-line summary. The cases hand the rules a fixed time instead of reading the clock, so each
 * result can be worked out by hand. Items come from the real newItem, so a change to its defaults
 * shows up here too.
 */
import { expect, it } from 'vitest';
import type { MomentOutboxItem } from './momentOutboxItem';
import { bubbleState, newItem, nextDue, progressOf, restore, retryLater } from './outboxRules';

const NOW = Date.UTC(2026, 5, 1, 20);

/**
 * The fields go in twice: first so that newItem derives from them, as a video gets prepared false,
 * then again so that values which newItem sets itself, such as state or tries, can be overridden.
 */
const item = (fields: Partial<MomentOutboxItem> = {}): MomentOutboxItem => ({
  ...newItem(
    {
      localId: 'one',
      owner: 'me',
      roomId: 'circle',
      kind: 'photo',
      caption: ' The lake ',
      recipients: ['ann', 'ben', 'ann'],
      uri: 'file:///lake.jpg',
      captionAt: { x: 0.5, y: 0.2 },
      ...fields,
    },
    NOW,
  ),
  ...fields,
});

it.each([
  ['waits', 1_000, false],
  ['is over', 3_000, true],
  ['would last for hours, for the clock was put back', -7_200_000, true],
  ['would last for a minute, for the clock was put right', -60_000, true],
])('tries again when the time for it %s', (_, later, isDue) => {
  // One failed try sets nextAt to NOW plus the first backoff, which lies between one and three
  // seconds. A clock that was put back makes the wait look longer than that backoff can be, and
  // then the item counts as due at once.
  const again = retryLater(item(), NOW);
  expect(nextDue([again], NOW + later)).toBe(isDue ? again : null);
});

it('takes from a damaged queue whatever is whole', () => {
  const words = item({ localId: 'words', kind: 'text', uri: undefined, captionAt: null, caption: 'Hello' });
  const refused = item({ localId: 'refused', state: 'refused', uri: undefined, why: 'Too big.', nextAt: NOW - 5 });
  const stored = [
    words,
    null,
    'words',
    { ...words, recipients: [] },
    { ...words, kind: 'dance' },
    { ...words, owner: 'ann' },
    { ...words, owner: undefined },
    item({ uri: undefined }),
    { ...item(), state: 'sending', tries: 'many', captionAt: { x: 7 }, look: 'loud', transfer: { jobId: 1 } },
    refused,
  ];
  // The trip through JSON drops undefined fields, as real storage would, so the entry with owner
  // undefined comes back with none. Only adopt lets that one in, which makes four items below
  // instead of three. NOW + 9 tells a nextAt set by restore from a stored one: the refused item
  // keeps its NOW - 5.
  const read = (value: unknown, adopt?: boolean) => restore(JSON.parse(JSON.stringify(value)), 'me', NOW + 9, adopt);
  expect(read(stored)).toEqual([
    { ...words, nextAt: NOW + 9, durationMs: null },
    {
      ...item({ caption: 'The lake', recipients: ['ann', 'ben'], captionAt: null }),
      nextAt: NOW + 9,
      durationMs: null,
    },
    { ...refused, durationMs: null },
  ]);
  expect(read(stored, true)).toHaveLength(4);
  expect(read({ 0: words })).toEqual([]);
});

// Without a live value a stage has a fixed share. With one it is scaled: 0.05 + 0.45 * 0.5 gives
// 0.275 for compressing, and a live value of 3 is cut to 1, so an upload stops at 0.5 + 0.4 = 0.9.
it.each<[number, Partial<MomentOutboxItem>, live?: number]>([
  [0, { state: 'failed', uploadedAt: NOW }],
  [0, { state: 'refused' }],
  [0.1, { kind: 'text' }],
  [0.6, { kind: 'text', state: 'sending' }],
  [0.05, { kind: 'video', prepared: false }],
  [0.275, { kind: 'video', prepared: false, state: 'sending' }, 0.5],
  [0.5, {}],
  [0.65, { state: 'sending' }],
  [0.7, { state: 'sending' }, 0.5],
  [0.9, { state: 'sending' }, 3],
  [0.9, { uploadedAt: NOW }],
])('is %s of the way with %o', (progress, fields, live) => {
  expect(progressOf(item(fields), live)).toBeCloseTo(progress);
});

it('tells of what is stuck before what is being sent', () => {
  // Age decides, not the place in the list: the waiting text is the older one, so its 0.1 is shown
  // although it is passed second.
  const [first, second] = [item({ at: 1, kind: 'text' }), item({ at: 2 })];
  const failed = item({ at: 3, state: 'failed' });
  expect(bubbleState([second, first])).toEqual({ kind: 'sending', progress: 0.1, count: 2 });
  expect(bubbleState([first, failed, second])).toEqual({ kind: 'stuck', item: failed });
  expect(bubbleState([])).toEqual({ kind: 'none' });
});
