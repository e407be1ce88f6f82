/*
 * Checks what is left of a signal from another phone after reading: a fresh object with the known
 * fields, or null. The rows sit on both sides of each limit, such as the longest description, a
 * week of film and the last subtitle track. A second table checks how the text of a cue is
 * cleaned.
 */
import { expect, it } from 'vitest';
import { asRelaySignal } from './relaySignal';
import { cleanCue } from './subtitles';

const sid = 'relay1';
const to = 'ABCDEF01-2345-6789-abcd-ef0123456789';
/**
 * Padded to an exact length, so that 24,000 characters pass and one more fails.
 */
const sdp = (length: number) => 'v=0'.padEnd(length, 'a');
const offer = { op: 'offer', sid, fid: 'screen', sdp: sdp(24_000) };
/**
 * A place of exactly one week, the last that is still accepted.
 */
const clock = { op: 'clock', sid, at: 604_800, playing: true, v: 0 };
const track = (k: string, more = {}) => ({ k, label: '', lang: '', bad: false, ...more });
const subs = { op: 'subs', sid, tracks: [track('t0'), track('t11')], cur: 't11', dom: false };

// Each row has its name, what is sent, and what is read. A bad optional field is left out or
// becomes null, while a bad required one refuses the whole signal.
it.each<[string, object, object | null]>([
  ['that a player fails, and nothing else with it', { op: 'cant', sid, to }, { op: 'cant' }],
  ['an offer to one viewer', { ...offer, to }, { ...offer, to }],
  ['an offer whose viewer is no user as one to all', { ...offer, to: 'ada' }, offer],
  ['no offer that is too long', { ...offer, sdp: sdp(24_001) }, null],
  ['no answer of another form', { ...offer, op: 'answer', sdp: 'v=1' }, null],
  ['no answer without a frame', { ...offer, op: 'answer', fid: undefined }, null],
  ['nothing of a relay with a short id', { op: 'stop', sid: 'short' }, null],
  ['a known reason', { op: 'fail', sid, why: 'drm' }, { op: 'fail', sid, why: 'drm' }],
  ['no other reason', { op: 'fail', sid, why: 'bored' }, null],
  ['a clock without a length', { ...clock, d: -5, item: 'yes', front: false }, { ...clock, d: null, front: false }],
  ['a clock with its length', { ...clock, d: 90 }, { ...clock, d: 90 }],
  ['no clock past a week', { ...clock, at: 604_801 }, null],
  ['no clock with half a version', { ...clock, v: 1.5 }, null],
  ['subtitles', subs, subs],
  [
    'subtitles with odd words',
    {
      ...subs,
      tracks: [{ k: 't0', label: `<b>${'ab\n'.repeat(90)}</b>`, lang: 'de_DE', bad: 1 }],
      cur: undefined,
      dom: 1,
    },
    { ...subs, tracks: [track('t0', { label: 'ab ab ab' })], cur: null },
  ],
  ['no subtitles with a track beyond the last', { ...subs, tracks: [track('t12')], cur: null }, null],
  ['no subtitles with a track named twice', { ...subs, tracks: [track('t0'), track('t0')], cur: null }, null],
  ['no subtitles that show an unknown track', { ...subs, cur: 't3' }, null],
  ['a cue as plain text', { op: 'cue', sid, text: '<i>Hi</i>', to }, { op: 'cue', sid, text: 'Hi', to }],
  ['no cue that is too long', { op: 'cue', sid, text: 'a'.repeat(401) }, null],
  ['a pick', { op: 'subpick', sid, pick: 't11' }, { op: 'subpick', sid, pick: 't11' }],
  ['no pick beyond the last track', { op: 'subpick', sid, pick: 't12' }, null],
  ['nothing unknown', { op: 'dance', sid }, null],
])('reads %s', (_, payload, signal) => {
  // The extra field goes along with every payload and must never come out, which proves that the
  // input isn't simply passed on.
  expect(asRelaySignal({ ...payload, more: 1 })).toEqual(signal);
});

// Entities are decoded once only, so a tag that was escaped twice stays text. Blank lines go, runs
// of spaces shrink to one, and a fourth line is cut.
it.each([
  ['&amp;lt;b&amp;gt;', '&lt;b&gt;'],
  ['one\r\n \n  two\t&nbsp; words \nthree\nfour', 'one\ntwo words\nthree'],
  ['a\u0000\u0085b', 'ab'],
  [5, ''],
])('cleans the cue %j', (text, shown) => {
  expect(cleanCue(text)).toBe(shown);
});
