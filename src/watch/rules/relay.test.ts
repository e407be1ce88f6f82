/*
 * Takes the relay's state through single steps and checks the rules around it: whose clock is
 * followed, when a phone says it can't play, how a failure is worded and which messages pass
 * between app and page. Time comes in as plain numbers and states as plain objects, so there are
 * no timers and no connections to wait for.
 */
import { expect, it } from 'vitest';
import type { RelayFailure } from '../watch';
import {
  newSid,
  rebaseOnClock,
  RELAY_OFF,
  relayFailLine,
  type RelayState,
  type RelayStep,
  relayStep,
  shouldSayCant,
} from './relay';
import { pageRelayCommand, readPageRelay, readViewerMessage, viewerCommand } from './relayMessages';

const sid = 'mmmmmm';
const host = { role: 'host', sid, fid: null, phase: 'starting' } as const;
const offered = { ...host, fid: 'f1', phase: 'offered' } as const;
const viewer = { role: 'viewer', sid, fid: 'f1', phase: 'answering' } as const;
const failed = (why: RelayFailure, by: 'me' | 'them') => ({ role: 'off', failed: why, by }) as const;
/**
 * Marks a row whose step must change nothing, for which the very same object has to come back.
 */
const SAME = null;

// When two send at once, the sid that sorts first goes on: mmmmmm stays host against zzzzzz but
// becomes a viewer of aaaaaa. A repeated offer with the viewer's own sid swaps the fid and keeps
// the phase. A timeout means no-video while starting, network after that, and nothing once live.
it.each<[RelayState, RelayStep, RelayState | typeof SAME]>([
  [viewer, { t: 'start', sid: 'nnnnnn' }, { ...host, sid: 'nnnnnn' }],
  [host, { t: 'offered', sid, fid: 'f1' }, offered],
  [offered, { t: 'offered', sid, fid: 'f2' }, SAME],
  [RELAY_OFF, { t: 'offered', sid, fid: 'f2' }, SAME],
  [host, { t: 'remote-offer', sid: 'zzzzzz', fid: 'f' }, SAME], // of two at once, one goes on
  [host, { t: 'remote-offer', sid: 'aaaaaa', fid: 'f' }, { ...viewer, sid: 'aaaaaa', fid: 'f' }],
  [
    { ...viewer, phase: 'live' },
    { t: 'remote-offer', sid, fid: 'f2' },
    { ...viewer, fid: 'f2', phase: 'live' },
  ],
  [offered, { t: 'connected', sid }, { ...offered, phase: 'live' }],
  [offered, { t: 'connected', sid: 'other1' }, SAME],
  [viewer, { t: 'fail', sid, why: 'black' }, failed('black', 'me')],
  [viewer, { t: 'remote-fail', sid, why: 'drm' }, failed('drm', 'them')],
  [RELAY_OFF, { t: 'remote-fail', sid, why: 'drm' }, SAME],
  [viewer, { t: 'remote-stop', sid }, RELAY_OFF],
  [host, { t: 'timeout', sid }, failed('no-video', 'me')],
  [offered, { t: 'timeout', sid }, failed('network', 'me')],
  [viewer, { t: 'timeout', sid }, failed('network', 'me')],
  [{ ...viewer, phase: 'live' }, { t: 'timeout', sid }, SAME],
  [failed('drm', 'me'), { t: 'stop' }, RELAY_OFF],
])('goes from %j by %j', (state, step, next) => {
  const after = relayStep(state, step);
  expect(after).toEqual(next ?? state);
  // Holds in both directions: a step without effect must not return an equal copy, and one with an
  // effect must return a new object.
  expect(after === state).toBe(next === SAME);
});

it('follows the clock of whoever sends, unless something newer was decided', () => {
  const intent = { playing: true, at: 1, v: 4, by: 'me', stampMs: 1 };
  const clock = { at: 9, playing: false };
  expect(rebaseOnClock(intent, { ...clock, v: 3 }, 'them', 7)).toBeNull();
  // At an equal version the time and playing follow the sender, but the intent keeps its own
  // author; a higher version brings the sender's name along.
  expect(rebaseOnClock(intent, { ...clock, v: 4 }, 'them', 7)).toEqual({ ...clock, v: 4, by: 'me', stampMs: 7 });
  expect(rebaseOnClock(intent, { ...clock, v: 5 }, 'them', 7)).toEqual({ ...clock, v: 5, by: 'them', stampMs: 7 });
});

it('says that it can’t play once the others play and its page has shown nothing for a while', () => {
  // Stands exactly on the limit of 10,000 ms, so one millisecond less in the rows below turns the
  // answer to false.
  const facts = {
    together: true,
    relaying: false,
    alreadySaid: false,
    failed: false,
    noVideoSinceMs: 0,
    partnerPlaying: true,
    nowMs: 10_000,
  };
  expect(shouldSayCant(facts)).toBe(true);
  // A failure of the phone's own player is enough, whether or not the others play. Relaying still
  // outranks it.
  expect(shouldSayCant({ ...facts, partnerPlaying: false, failed: true })).toBe(true);
  for (const more of [
    { nowMs: 9_999 },
    { partnerPlaying: false },
    { noVideoSinceMs: null },
    { relaying: true, failed: true },
    { alreadySaid: true },
  ]) {
    expect(shouldSayCant({ ...facts, ...more })).toBe(false);
  }
});

it('tells each side in its own words why', () => {
  // A viewer is told of no-capture in the words for cross-origin, as asViewerSees maps the one to
  // the other.
  expect(relayFailLine('no-capture', 'Ada', 'viewer')).toMatch(/^Ada's player can't be sent/);
  expect(relayFailLine('viewer', 'everyone', 'host')).toBe("everyone's phone couldn't show your player. Try again.");
  expect(newSid(() => 0)).toBe('000000000000');
  expect(newSid()).toMatch(/^[a-z\d]{12}$/);
});

const vid = 'ABCDEF01-2345-6789-abcd-ef0123456789';
/**
 * At 24,000 characters this description is still accepted; with one more, below, the whole message
 * is refused.
 */
const sdp = 'v=0'.padEnd(24_000, 'a');
const offer = { qv: 2, sid, fid: 'f1', op: 'offer', sdp };

it('reads what the pages post, and nothing else', () => {
  const read = (message: object) => readPageRelay(JSON.stringify(message));
  expect(read({ ...offer, vid })).toEqual({ sid, fid: 'f1', vid, op: 'offer', sdp });
  // A vid of the wrong form is dropped and the message stands, unlike a bad sid or fid, which
  // voids it.
  expect(read({ ...offer, vid: 'ada' })).toEqual({ sid, fid: 'f1', op: 'offer', sdp });
  expect(read({ ...offer, op: 'state', sdp: '', st: 'connected' })).toMatchObject({ op: 'state', st: 'connected' });
  for (const odd of [
    { qv: 1 },
    { sid: 'x' },
    { fid: 'F' },
    { sdp: `${sdp}a` },
    { op: 'fail', why: 'bored' },
    { x: 'x'.repeat(400) },
  ]) {
    expect(read({ ...offer, ...odd })).toBeNull();
  }
  // The message is spread last, so a row can replace the rx that is filled in here.
  const seen = (message: object) => readViewerMessage(JSON.stringify({ rx: 1, sid, ...message }));
  expect(seen({ op: 'black' })).toEqual({ sid, op: 'black' });
  expect(seen({ op: 'answer', fid: 'f1', sdp: 'v=0' })).toEqual({ sid, op: 'answer', fid: 'f1', sdp: 'v=0' });
  expect([seen({ op: 'answer' }), seen({ op: 'black', rx: 2 }), seen({ op: 'state', st: 'odd' })]).toEqual([
    null,
    null,
    null,
  ]);
});

it('tells the pages nothing that isn’t sound', () => {
  expect(pageRelayCommand({ op: 'start', sid, vid })).toContain('"ice":[');
  // Unsound values give a script that does nothing, so the caller can run the result either way.
  expect(pageRelayCommand({ op: 'start', sid, vid: 'ada' })).toBe('true;');
  expect(pageRelayCommand({ op: 'answer', sid, fid: 'f1', sdp: 'v=1' })).toBe('true;');
  expect(viewerCommand({ op: 'offer', sid, fid: 'f1', sdp: 'x' })).toBe('true;');
  expect(viewerCommand({ op: 'stop' })).toContain('window.rx({"op":"stop"})');
});
