/*
 * Checks the couple room's store without a server or a screen. `openRoom` starts nothing by
 * itself: each test calls `start`, then answers the collected reads by index, in whatever order it
 * wants to try. Time is faked, so the 15 seconds between two polls pass at once, and `settle` lets
 * answered promises reach the store before anything is expected of it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AccentKey } from '@/design/tokens/accents';
import type { RoomPerson } from '@/rooms/room';
import { type CoupleCalls, createCoupleRoom, phaseOf } from './coupleRoom';

const person = (name: string, isSelf = false) => ({ userId: name, name, isSelf }) as RoomPerson;
/**
 * The two of the room; Ada is the user, as `isSelf` marks her.
 */
const [ada, noor] = [person('Ada', true), person('Noor')];

/** A room whose reads are answered by hand, in any order. */
function openRoom(kept: RoomPerson[] = []) {
  // One entry per call of `members`, in the order asked, so its length also tells how often the
  // room was read.
  const reads: ReturnType<typeof byHand<RoomPerson[]>>[] = [];
  const accent = byHand<AccentKey | null>();
  const onGone = vi.fn<() => void>();
  // Replaced when the room subscribes and emptied again when it lets go, so a call afterwards
  // reaches nobody, as with a closed line.
  let come = () => {};
  let tell: (accent: AccentKey | null) => void = () => {};
  const calls: CoupleCalls = {
    members() {
      const read = byHand<RoomPerson[]>();
      reads.push(read);
      return read.promise;
    },
    kept: async () => kept,
    accent: () => accent.promise,
    onAccent(_room, listener) {
      tell = listener;
      return () => (tell = () => {});
    },
    onMembers(listener) {
      come = listener;
      return () => (come = () => {});
    },
    onGone,
  };
  const room = createCoupleRoom('us', calls);
  return {
    ...room,
    reads,
    accent,
    onGone,
    // Wrapped, because `tell` is assigned only once the room has started. Handing out the variable
    // itself would fix the empty function it holds now.
    tell: (next: AccentKey) => tell(next),
    come: () => come(),
    phase: () => phaseOf(room.state.get()),
  };
}

function byHand<T>() {
  // The empty functions only satisfy the types: a promise runs its executor at once, so both are
  // replaced before the return.
  let [resolve, reject]: [(value: T) => void, (error: Error) => void] = [() => {}, () => {}];
  const promise = new Promise<T>((yes, no) => ([resolve, reject] = [yes, no]));
  return { promise, resolve, reject };
}

/**
 * Advancing by nothing fires no later poll, but being async it gives pending promise callbacks
 * their turn.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('asks again until both are there, also after it could not be told, and then no more', async () => {
  const { start, reads, phase, come } = openRoom();
  const stop = start();
  expect(phase()).toBe('loading');
  reads[0]?.reject(new Error('no answer'));
  await settle();
  expect(phase()).toBe('error');
  await vi.advanceTimersByTimeAsync(15_000);
  reads[1]?.resolve([ada]);
  await settle();
  expect(phase()).toBe('waiting');
  // This beat asks for `reads[2]`, which is never answered. The call of `come` asks for
  // `reads[3]`, whose answer counts as the newest.
  await vi.advanceTimersByTimeAsync(15_000);
  come(); // somebody has said yes, which the last read may have missed
  reads[3]?.resolve([ada, noor]);
  await settle();
  expect(phase()).toBe('paired');
  come();
  await vi.advanceTimersByTimeAsync(60_000);
  // One read at the start, two from beats and one from `come`. The minute after pairing would have
  // held four more beats, and the last `come` had no listener left.
  expect(reads).toHaveLength(4);
  stop();
});

it('keeps the pair through a read that fails, and the newest answer over a late one', async () => {
  const { start, reload, reads, phase, state } = openRoom();
  start();
  void reload();
  reads[1]?.resolve([ada, noor]);
  await settle();
  // The first read answers last and without Noor. Taken as news, it would turn `paired` back into
  // `waiting`.
  reads[0]?.resolve([ada]);
  await settle();
  expect(phase()).toBe('paired');
  void reload();
  reads[2]?.reject(new Error('no answer'));
  await settle();
  // The failure sets an error but leaves the members, and `phaseOf` looks at the members first.
  expect([phase(), state.get().members]).toEqual(['paired', [ada, noor]]);
});

it('opens to whom the phone has kept while nobody answers, and asks until somebody does', async () => {
  const { start, reads, phase, state } = openRoom([ada, noor]);
  const stop = start();
  reads[0]?.reject(new Error('no answer'));
  await settle();
  expect(phase()).toBe('paired');
  // The phase is already `paired` from the kept people, but the error of the failed read keeps the
  // polling going until a read succeeds.
  await vi.advanceTimersByTimeAsync(15_000);
  reads[1]?.resolve([ada, person('Noor Ali')]);
  await settle();
  expect(state.get().members?.[1]?.name).toBe('Noor Ali');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(reads).toHaveLength(2);
  stop();
});

it('has the list of rooms read again when the user is no longer in the room', async () => {
  const { start, reads, onGone } = openRoom();
  const stop = start();
  // Noor alone, with nobody marked as the user: that is how a room the user has left shows itself.
  reads[0]?.resolve([noor]);
  await settle();
  expect(onGone).toHaveBeenCalledOnce();
  stop();
});

it('takes the colour that it was told last, and nothing once it has ended', async () => {
  const { start, accent, tell, state, reads } = openRoom();
  const stop = start();
  tell('teal');
  accent.resolve('plum'); // read before the change
  await settle();
  expect(state.get().accent).toBe('teal');
  stop();
  // Ending raised the read's number, so this answer no longer matches and the members stay null.
  reads[0]?.resolve([ada, noor]);
  tell('sage');
  await settle();
  expect(state.get()).toMatchObject({ members: null, accent: 'teal' });
});
