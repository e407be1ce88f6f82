/*
 * Runs the waiting store on fake calls, with no screen or backend behind it. `open` builds a store
 * from calls that succeed, and a test replaces just those it is about. Readings set off by `start`
 * or by a listener aren't awaited, so the tests let pending promises run with `settle` before they
 * look at the state. The two tables at the end check what is said after an answer or a withdrawal.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Invitation } from '@/couples/invitations';
import { createListeners } from '@/listeners';
import type { Connection } from '@/rooms/people/connection';
import type { MyJoinRequest } from '../joinRequests';
import { createWaiting } from './waiting';

// Some cases fail on purpose, so the console is kept quiet for them.
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.restoreAllMocks());

type Calls = Parameters<typeof createWaiting>[0];

const invitation = { id: 'invitation', constellationId: 'room', kind: 'friends' } as Invitation;
const request = { id: 'request', state: 'pending' } as MyJoinRequest;
const chat = { id: 'connection', name: 'Noor' } as Connection;
/**
 * Being async, it rejects instead of throwing at once. `read` handles failures on the promise,
 * which a direct throw would never give it.
 */
const fails = async () => {
  throw new Error('no answer');
};
/**
 * A timer fires after the promise callbacks already queued, so chains that wait for nothing else
 * are through by then.
 */
const settle = () => new Promise((done) => setTimeout(done));

function open(calls: Partial<Calls> = {}) {
  const refresh = vi.fn<() => Promise<void>>(async () => {});
  const waiting = createWaiting({
    myInvitations: async () => [invitation],
    myJoinRequests: async () => [],
    // The null id makes `answer` fall back to the invitation's own room, hence 'room' in the table
    // below.
    answerInvitation: async () => ({ outcome: 'joined', constellationId: null }),
    withdrawJoinRequest: async () => true,
    respond: async () => 'chat',
    withdrawConnection: async () => {},
    refresh,
    connections: () => [],
    onRooms: () => () => {},
    onFrontChange: () => () => {},
    onBackOnline: () => () => {},
    ...calls,
  });
  // Reads the state when called, so call it after the action. It leaves out the lists, which a
  // reading in the background may still change.
  return { ...waiting, refresh, said: () => ({ note: waiting.state.get().note, error: waiting.state.get().error }) };
}

it('reads again when the phone is back online, and then no longer says that it could not', async () => {
  const online = createListeners();
  // The first reading fails and the later ones answer the list.
  const myInvitations = vi.fn<Calls['myInvitations']>(async () => [invitation]).mockImplementationOnce(fails);
  const waiting = open({ myInvitations, onBackOnline: online.add });
  waiting.start();
  await settle();
  const readError = "We couldn't load your invitations. Try again.";
  // A failed reading leaves the list as it was, which is still null here.
  expect(waiting.state.get()).toMatchObject({ invitations: null, readError });
  online.tell();
  await settle();
  expect(waiting.state.get()).toMatchObject({ invitations: [invitation], readError: null });
});

it('waits no longer for who has let the user in', async () => {
  const rooms = createListeners();
  // The request is there in the first reading and gone from the second, which the change of rooms
  // sets off.
  const myJoinRequests = vi.fn<Calls['myJoinRequests']>(async () => []).mockResolvedValueOnce([request]);
  const waiting = open({ myJoinRequests, onRooms: rooms.add });
  waiting.start();
  await settle();
  expect(waiting.state.get().requests).toEqual([request]);
  rooms.tell();
  await settle();
  expect(waiting.state.get().requests).toEqual([]);
});

it('shows the lists that were asked for last', async () => {
  const answers: ((list: Invitation[]) => void)[] = [];
  // Each reading hangs until its resolver in `answers` is called, so the test decides the order of
  // the answers.
  const waiting = open({ myInvitations: () => new Promise((resolve) => answers.push(resolve)) });
  void waiting.read();
  void waiting.read();
  // The second reading answers first. Without the count of readings, the late first answer would
  // put the invitation back.
  answers[1]?.([]);
  answers[0]?.([invitation]);
  await settle();
  expect(waiting.state.get().invitations).toEqual([]);
});

// An outcome that the store has no words for, as in the last row, leaves both note and error null.
it.each<[outcome: string, said: object, joined: string | null]>([
  ['joined', { note: null, error: null }, 'room'],
  ['declined', { note: 'You said no, thanks.', error: null }, null],
  ['withdrawn', { note: null, error: "That invitation was cancelled, so you can't accept it now." }, null],
  ['something new', { note: null, error: null }, null],
])('tells of an invitation that is %s', async (outcome, said, joined) => {
  const waiting = open({ answerInvitation: async () => ({ outcome, constellationId: null }) });
  expect(await waiting.answer(invitation, true)).toBe(joined);
  expect(waiting.said()).toEqual(said);
});

it.each<[what: string, calls: Partial<Calls>, act: (waiting: ReturnType<typeof open>) => unknown, said: object]>([
  ['a request taken back', {}, (to) => to.withdrawRequest(request), { note: 'Request withdrawn.' }],
  [
    'a refused request deleted',
    {},
    (to) => to.withdrawRequest({ ...request, state: 'not_accepted' }),
    { note: null, error: null },
  ],
  [
    'a request accepted meanwhile',
    { withdrawJoinRequest: async () => false },
    (to) => to.withdrawRequest(request),
    { note: null, error: null },
  ],
  ['a chat accepted', {}, (to) => to.answerChat(chat, true), { note: 'You and Noor can chat now.' }],
  [
    'a chat request that is gone',
    { respond: async () => null },
    (to) => to.answerChat(chat, true),
    { note: null, error: 'That request is no longer open.' },
  ],
  ['a chat refused', { respond: async () => null }, (to) => to.answerChat(chat, false), { note: 'You said not now.' }],
  ['a chat request taken back', {}, (to) => to.withdrawChat(chat), { note: 'Request withdrawn.' }],
  [
    'a chat request accepted meanwhile',
    { connections: () => [{ ...chat, status: 'accepted' }] },
    (to) => to.withdrawChat(chat),
    { note: 'You and Noor can chat now.' },
  ],
  [
    'a chat request taken back before the connections could not be read',
    { connections: () => [{ ...chat, status: 'pending' }] },
    (to) => to.withdrawChat(chat),
    { note: 'Request withdrawn.' },
  ],
  [
    'a failure',
    { respond: async () => Promise.reject(new TypeError('Failed to fetch')) },
    (to) => to.answerChat(chat, true),
    { note: null, error: "That didn't work. Nothing changed. Try again." },
  ],
])('tells of %s', async (_, calls, act, said) => {
  const waiting = open(calls);
  await act(waiting);
  // Matches loosely: a row that names just a note leaves the error unchecked.
  expect(waiting.said()).toMatchObject(said);
});
