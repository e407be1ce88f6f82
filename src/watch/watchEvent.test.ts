/*
 * Feeds payloads to asWatchEvent as another phone might send them, and compares what comes back.
 * The table lays each payload over one sender and expects null or the event in its kept form. A
 * second test covers who counts as the sender, and the last one spoils one field at a time to
 * catch exceptions.
 */
import { expect, it } from 'vitest';
import { asWatchEvent } from './watchEvent';

/**
 * `by` is a decoy. The answer must carry the `userId` instead, so a reader that passed on the sent
 * `by` would fail each row that expects an event.
 */
const sender = { userId: 'ada', name: 'Ada', by: 'somebody else' };
const received = { by: 'ada', name: 'Ada' };
const film = { source: 'file', url: 'https://films.example/a.mp4', title: 'A' };
const video = { source: 'youtube', videoId: 'abc-DEF_123' };
/**
 * The result is exactly `length` characters long, prefix included. 2,049 is one more than
 * asVideoItem takes, so that row fails by its length alone.
 */
const longUrl = (length: number) => 'https://'.padEnd(length, 'a');

it.each<[string, object, object | null]>([
  ['a play with a version', { kind: 'play', at: 0, v: 0 }, { kind: 'play', at: 0, v: 0 }],
  ['a pause with a broken version', { kind: 'pause', at: 3.5, v: -1 }, { kind: 'pause', at: 3.5 }],
  ['a seek before the start', { kind: 'seek', at: -0.5 }, null],
  ['a seek to nowhere', { kind: 'seek', at: '3' }, null],
  ['a tick', { kind: 'tick', at: 1, v: 2, playing: false }, { kind: 'tick', at: 1, v: 2, playing: false }],
  ['a tick with half a version', { kind: 'tick', at: 1, v: 1.5, playing: true }, null],
  ['a tick that says not whether it plays', { kind: 'tick', at: 1, v: 2 }, null],
  ['somebody here', { kind: 'here', ask: true }, { kind: 'here', alone: null, ask: true }],
  ['a question that is none', { kind: 'here', ask: 'yes', alone: { at: 3 } }, { kind: 'here', alone: null }],
  [
    'somebody who watches alone',
    { kind: 'here', alone: { title: 't'.repeat(300), at: -1 } },
    { kind: 'here', alone: { title: 't'.repeat(200), at: -1 } },
  ],
  ['a heart', { kind: 'react', e: '\u2764\uFE0F' }, { kind: 'react', e: '❤️' }],
  ['a heart in plain text form', { kind: 'react', e: '\u2764' }, null],
  [
    'a film',
    { kind: 'load', at: 0, v: 4, item: film },
    { kind: 'load', at: 0, v: 4, item: { ...film, videoId: null } },
  ],
  [
    'a video, whose address does not count',
    { kind: 'load', at: 0, item: { ...video, url: 'http://elsewhere.example', title: 5 } },
    { kind: 'load', at: 0, item: { ...video, url: null, title: null } },
  ],
  ['a video with half an id', { kind: 'load', at: 0, item: { ...video, videoId: 'abc' } }, null],
  ['a film on an open road', { kind: 'load', at: 0, item: { ...film, url: 'http://films.example/a.mp4' } }, null],
  ['an address that is too long', { kind: 'load', at: 0, item: { ...film, url: longUrl(2_049) } }, null],
  ['no item', { kind: 'load', at: 0 }, null],
  [
    'a signal between players',
    { kind: 'relay', op: 'stop', sid: 'abcdef' },
    { kind: 'relay', op: 'stop', sid: 'abcdef' },
  ],
  ['a signal of no relay', { kind: 'relay', op: 'stop' }, null],
  ['an unknown kind', { kind: 'dance', at: 0 }, null],
])('reads %s', (_, payload, event) => {
  // The payload comes last, so a row could replace a sender's field. `event &&` keeps an expected
  // null as null; spreading it would leave an object with the sender alone.
  expect(asWatchEvent({ ...sender, ...payload })).toEqual(event && { ...received, ...event });
});

it('needs a sender that the server has named, and cuts a long name', () => {
  const here = { kind: 'here' };
  expect(asWatchEvent({ ...here, name: 'Ada', by: 'ada' })).toBeNull();
  expect(asWatchEvent({ ...here, name: 'Ada', userId: '' })).toBeNull();
  expect(asWatchEvent({ ...here, userId: 'ada' })).toBeNull();
  expect(asWatchEvent({ ...here, userId: 'ada', name: '' })).toMatchObject({ name: '' });
  expect(asWatchEvent({ ...here, userId: 'ada', name: 'n'.repeat(50) })).toMatchObject({ name: 'n'.repeat(40) });
});

it('reads whatever arrives without an exception', () => {
  const odd = [undefined, null, 0, -1, 1e99, '', '<'.repeat(60_000), true, [], [null], {}, { length: 3 }];
  for (const value of odd) expect(asWatchEvent(value)).toBeNull();
  // Holds a usable value for what the kinds read, so that one odd field is met deep in the reader
  // and not hidden behind an earlier refusal.
  const whole = {
    ...sender,
    ...film,
    at: 1,
    v: 1,
    playing: true,
    item: film,
    alone: film,
    e: '🔥',
    sid: 'abcdef',
    fid: 'a',
  };
  const parts = {
    sdp: 'v=0',
    why: 'drm',
    text: 'Hi',
    pick: 'off',
    tracks: [{ k: 't0', label: 'Hi' }],
    cur: null,
    to: 'x',
  };
  const kinds = ['here', 'react', 'play', 'tick', 'load'].map((kind) => ({ kind, op: '' }));
  const ops = ['offer', 'fail', 'clock', 'subs', 'cue', 'subpick'].map((op) => ({ kind: 'relay', op }));
  // 21 keys, 12 odd values and 11 kinds make 2,772 calls. Nothing is expected of the answers,
  // since an odd value in a field that the kind ignores still gives an event. The odd value is
  // spread last, or the good one would cover it.
  for (const key of Object.keys({ ...whole, ...parts })) {
    for (const value of odd) {
      for (const kind of [...kinds, ...ops]) asWatchEvent({ ...whole, ...parts, ...kind, [key]: value });
    }
  }
});
