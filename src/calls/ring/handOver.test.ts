import { expect, it, vi } from 'vitest';
import type { IncomingCall } from '../CallContext';
import { ringIntentTrusted } from '../ringIntent';
import {
  afterAnswer,
  cancelAction,
  cancelFromPush,
  cancelTargets,
  intentStep,
  nativeRingOf,
  supersedes,
} from './handOver';

const [me, ada, roomId] = [1, 2, 3].map((n) => `00000000-0000-4000-8000-00000000000${n}`) as [string, string, string];
const push = { kind: 'call-cancel', roomId, ringId: 'ring', from: ada };
const cancel = { roomId, ringId: 'ring', from: ada, why: 'gone' } as const;

it.each<[string, unknown, unknown]>([
  ['a caller who has given up', push, cancel],
  ['an unknown reason', { ...push, why: 'bored' }, cancel],
  ['an answer elsewhere', { ...push, why: 'answered' }, { ...cancel, why: 'answered' }],
  ['the sender in place of the caller', { ...push, from: undefined, sender: ada }, cancel],
  ['nothing from the user', { ...push, from: me }, null],
  ['nothing from a caller that is no id', { ...push, from: 'ada' }, null],
  ['nothing for a room that is no id', { ...push, roomId: 'home' }, null],
  ['nothing for a ring id of 65 letters', { ...push, ringId: 'x'.repeat(65) }, null],
  ['nothing from a call', { ...push, kind: 'call' }, null],
  ['nothing from nothing', undefined, null],
])('reads %s', (_, data, read) => {
  expect(cancelFromPush(data, me)).toEqual(read);
});

const live = { ringId: 'ring', userId: ada, callKey: 'key' };

it('ends the ring that a push calls off, and keeps any other from coming back', () => {
  expect(cancelAction(cancel, live)).toBe('miss');
  expect(cancelAction({ ...cancel, why: 'answered' }, live)).toBe('stop');
  expect(cancelAction({ ...cancel, from: me }, live)).toBe('finish');
  expect(cancelAction(cancel, null)).toBe('finish');
  const sent = { to: ['ada', 'noor'], settled: new Set(['noor']) };
  expect(cancelTargets({ ...sent, pushed: 'pending' })).toEqual(['ada']);
  expect(cancelTargets({ ...sent, pushed: 'none' })).toEqual([]);
});

it('answers from the ring screen of the phone only the call that rings', () => {
  const again = { ...live, ringId: 'push:ada' };
  expect(intentStep('answer', live, again)).toBe('answer');
  expect(intentStep('open', live, again)).toBe('show');
  expect(intentStep('answer', { ...live, callKey: 'other' }, again)).toBe('show');
  expect(intentStep('answer', null, again)).toBe('show');
  expect(supersedes(live, { ...live, ringId: 'next' })).toBe(true);
  expect(supersedes(live, live)).toBe(false);
  expect(supersedes(live, again)).toBe(false);
  expect(supersedes(live, { ...live, ringId: 'next', userId: me })).toBe(false);
});

it('trusts an intent only when the phone knows its nonce', () => {
  const isGenuine = vi.fn<(nonce: string) => unknown>(() => 1);
  const intent = { action: 'answer', data: {}, nonce: 'n' } as const;
  expect(ringIntentTrusted({ ...intent, nonce: null }, isGenuine)).toBe(false);
  expect(isGenuine).not.toHaveBeenCalled();
  expect(ringIntentTrusted(intent, isGenuine)).toBe(false);
  expect(ringIntentTrusted(intent, () => true)).toBe(true);
  expect(
    ringIntentTrusted(intent, () => {
      throw new Error('an older build');
    }),
  ).toBe(false);
});

it('leads to the call, or to its chat when there is none', () => {
  const ring = { mode: 'direct', kind: 'video', roomId: 'room' } as const;
  expect(afterAnswer('connected', ring)).toBe('/call/video');
  expect(afterAnswer('connected', { ...ring, mode: 'group' })).toBe('/call/group');
  expect(afterAnswer('failed', { ...ring, mode: 'group' })).toBe('/thread/room');
});

it('tells the ring screen of the phone no id that only a push made up', () => {
  const call: IncomingCall = { ...live, roomId, roomName: '', name: '', kind: 'audio', mode: 'direct', people: [] };
  const told = { kind: 'call', roomId, callKey: 'key', mode: 'direct', media: 'audio', from: ada };
  expect(nativeRingOf({ ...call, ringId: 'push:x' })).toEqual(told);
  expect(nativeRingOf({ ...call, name: 'Ada' })).toEqual({ ...told, ringId: 'ring', who: 'Ada' });
});
