/*
 * Checks the small pure rules behind a chat's list: when addresses are signed again, what stays
 * hidden, when the list follows, how bubbles group, where quotes lead, how far a message has come
 * and how big a photo is drawn. Times are passed in or fixed, so no test waits on a clock. Most
 * cases sit right on a limit and one step beyond it.
 */
import { describe, expect, it } from 'vitest';
import { parseHidden, pruneHidden } from '@/rooms/hiddenMessages';
import type { RoomReceipt } from '@/rooms/receipt';
import { bubbleRuns, type RunItem } from './bubbleRuns';
import { follow, nearEnd, pinnedAfterScroll } from './following';
import { photoBox } from './photoBox';
import { jumpTarget } from './quotedMessage';
import { dueForSigning, signedEntry } from './signing';
import { readByLine, tickFor } from './ticks';

describe('signed addresses', () => {
  it('are asked for once, and renewed two minutes before they run out', () => {
    const entries = new Map([
      ['due', { url: 'x', until: 120_000 }],
      ['fresh', { url: 'x', until: 120_001 }],
    ]);
    // At time 0, `due` has exactly 120,000 ms left and is renewed, while `fresh` has one more and
    // is left alone. The repeated `new` comes back once.
    expect(dueForSigning(['new', 'due', 'fresh', 'new'], entries, 0)).toEqual(['new', 'due']);
  });

  it('of a refused file are not asked for at once again', () => {
    expect(signedEntry('failed', 5)).toBeNull();
    const refused = signedEntry('refused', 5);
    // A refusal is kept as an entry without an address for 600,000 ms, counted from 5. A failure
    // gives no entry, so nothing holds back the next try.
    expect(refused).toEqual({ url: null, until: 600_005 });
    const entries = new Map(refused && [['path', refused]]);
    // The same two minutes apply to a refusal: at 480,004 there are 120,001 ms left, at 480,005
    // exactly 120,000, and it is asked for again.
    expect([480_004, 480_005].map((now) => dueForSigning(['path'], entries, now).length)).toEqual([0, 1]);
  });
});

describe('the messages that the user deleted for themselves', () => {
  it.each([
    [null, []],
    ['{}', []],
    ['[', []],
    ['["a",1,"b"]', ['a', 'b']],
  ])('are read from %s', (stored, ids) => {
    expect(parseHidden(stored)).toEqual(ids);
  });

  it('lose those that are gone, and the oldest above the limit', () => {
    const ids = Array.from({ length: 600 }, (_, index) => `${index}`);
    const few = ids.slice(0, 500);
    // `toBe` asks for the very same array when nothing has to go, so a caller can tell by identity
    // that nothing changed.
    expect(pruneHidden(few, new Set(ids))).toBe(few);
    // The oldest ids stand in front: of 600, the first 100 go and 500 stay.
    expect(pruneHidden(ids, new Set(ids))).toEqual(ids.slice(100));
    expect(pruneHidden(['a', 'b', 'c'], new Set(['c', 'a']))).toEqual(['a', 'c']);
  });
});

describe('a list of messages', () => {
  // What is left below the view is 1,000 - 400 - 522 = 78, just within the slack. One point higher
  // leaves 79 and is no longer near the end.
  const atEnd = { offset: 522, viewport: 400, content: 1_000, slack: 78 };
  const above = { ...atEnd, offset: 521 };

  it('follows new messages until the user scrolls away from its end', () => {
    expect([nearEnd(atEnd), nearEnd(above)]).toEqual([true, false]);
    // Both calls start pinned and stand at the same place above the end. The second argument alone
    // decides whether that lets go of the end.
    expect([pinnedAfterScroll(true, true, above), pinnedAfterScroll(true, false, above)]).toEqual([false, true]);
  });

  it.each([
    ['sent', false, { scroll: true, pinned: true, pill: false }],
    ['arrived', true, { scroll: true, pinned: true, pill: false }],
    ['arrived', false, { scroll: false, pinned: false, pill: true }],
    ['resized', true, { scroll: true, pinned: true, pill: false }],
    ['resized', false, { scroll: false, pinned: false, pill: false }],
  ] as const)('when something %s, following: %s', (cause, pinned, answer) => {
    expect(follow(cause, pinned)).toEqual(answer);
  });
});

it('puts the bubbles of one sender together', () => {
  const line = (seconds: number, fields: Partial<RunItem> = {}): RunItem => ({
    sender: 'ada',
    at: new Date(seconds * 1_000).toISOString(),
    joins: true,
    newDay: false,
    ...fields,
  });
  const lines = [
    line(0),
    line(300), // five minutes still join
    line(600.001),
    line(500), // earlier than the one before
    line(501, { sender: 'noor' }),
    line(502, { sender: 'noor', joins: false }),
    line(503, { sender: 'noor' }),
    line(504, { sender: 'noor', newDay: true }),
    line(505, { sender: 'noor', at: 'soon' }),
    line(506, { sender: null }),
  ];
  const runs = bubbleRuns(lines);
  // The second line joins at exactly 300 seconds, and the third comes 300.001 after it and starts
  // anew. So does each later one: an earlier time, another sender, a line that doesn't join, the
  // one after it, a new day, an unreadable time and no sender.
  expect(runs.map(({ first }) => first)).toEqual([true, false, true, true, true, true, true, true, true, true]);
  expect(runs.slice(0, 2).map(({ last }) => last)).toEqual([false, true]);
});

it('knows where a quote leads', () => {
  const messages = [
    { id: 'a', deletedAt: null },
    { id: 'b', deletedAt: '2026-01-01T00:00:00Z' },
  ];
  // `c` isn't among the messages. The last argument decides whether it counts as older or as gone.
  expect(['a', 'b', 'c'].map((id) => jumpTarget(messages, id, true))).toEqual(['here', 'deleted', 'older']);
  expect(jumpTarget(messages, 'c', false)).toBe('gone');
});

describe('a sent message', () => {
  const message = { id: 'b', createdAt: '2026-01-01T10:00:00.000002Z' };
  const at = { id: 'b', at: message.createdAt };
  // It has the same time as the message and a lower id, so the id has to break the tie.
  const before = { id: 'a', at: message.createdAt };
  // They joined in the very microsecond of the message, written with another offset, and still
  // count as present.
  const who = (userId: string, delivered: RoomReceipt['delivered'], read: RoomReceipt['read'] = null) => ({
    userId,
    joinedAt: '2026-01-01T10:00:00.000002+00:00',
    delivered,
    read,
    withheld: [] as string[],
  });

  /** They read what came after it, which they joined for. */
  const late = {
    ...who('late', null, { id: 'c', at: '2026-01-01T11:00:00Z' }),
    joinedAt: '2026-01-01T10:00:00.000003Z',
  };

  // Reading counts as receiving, a withheld message as neither. `late` joined one microsecond
  // after the message, so they neither hold back a tick nor earn one.
  it.each<[string, RoomReceipt[]]>([
    ['sent', []],
    ['sent', [who('ada', before)]],
    ['delivered', [who('ada', at)]],
    ['delivered', [who('ada', null, at), who('noor', at)]],
    ['read', [who('ada', null, at)]],
    ['sent', [{ ...who('ada', at, at), withheld: ['b'] }, who('noor', at, at)]], // written while the two were apart
    ['read', [who('ada', at, at), { ...late, read: null }]],
    ['sent', [late]],
  ])('is %s', (tick, receipts) => {
    expect(tickFor(message, receipts)).toBe(tick);
  });

  it.each([
    [0, 2, null],
    [2, 2, 'Read by Ada and Someone'],
    [3, 3, 'Read by everyone'],
    [3, 4, 'Read by Ada, Someone and Sam'],
    [5, 6, 'Read by Ada, Someone and 3 others'],
  ])('read by %i of %i says so', (readers, people, line) => {
    const names = ['Ada', '', 'Sam', 'Bo', 'Cy', 'Di'];
    // The first `readers` people have read it and the others have only received it. `late` is
    // added each time and must not spoil "everyone".
    const receipts = names.slice(0, people).map((_, index) => who(`${index}`, at, index < readers ? at : null));
    expect(readByLine(message, [...receipts, late], (id) => names[Number(id)])).toBe(line);
  });
});

// The width stays 240 and the height follows the shape between 120 and 320: 16 by 9 gives 135. 9
// by 16 would give about 427 and 3 by 1 gives 80, so both are held at a limit and shown whole.
// Without a usable size it is 180.
it.each([
  [null, 180, 'cover'],
  [{ width: 0, height: 9 }, 180, 'cover'],
  [{ width: 3, height: 4 }, 320, 'cover'],
  [{ width: 9, height: 16 }, 320, 'contain'],
  [{ width: 16, height: 9 }, 135, 'cover'],
  [{ width: 3, height: 1 }, 120, 'contain'],
] as const)('a photo of %o is %i high', (size, height, resizeMode) => {
  expect(photoBox(size)).toEqual({ width: 240, height, resizeMode });
});
