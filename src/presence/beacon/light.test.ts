/*
 * Drives createLight with fake calls and a fake clock, to check how reads of the pause, the user's
 * own changes and the backend's time work together. Each read stays open until a test answers it
 * by its number, so answers can arrive late or in the wrong order. Apart from the last test, which
 * also covers the state before it, every test calls start first, since changes are refused without
 * it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { onLedgerStale } from '@/rooms/ledger/staleLedgers';
import type { Room } from '@/rooms/room';
import { createLight } from './light';
import type { PauseAnswer } from './lightCalls';

const NOON = Date.UTC(2026, 4, 1, 12);
const at = (minutes: number) => new Date(NOON + minutes * 60_000);
/**
 * Advancing by nothing still lets promises that are already resolved run their continuations.
 */
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers({ now: NOON });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const person = (userId: string, isSelf = false) => ({ userId, isSelf }) as never;

/** Somebody with two rooms. The test answers each read of their pause when it wants. */
function open({ rooms = ['home', 'work'] as string[] | null } = {}) {
  // Holds the resolver of each read in the order the reads began: 0 comes from start, later ones
  // from the minute timer or a failed change.
  const reads: ((answer: PauseAnswer | null) => void)[] = [];
  const calls = {
    readPause: () => new Promise<PauseAnswer | null>((resolve) => reads.push(resolve)),
    // One room fails and the other lists the same person twice, so a correct list has to survive
    // the error, leave out the user and name "noor" once.
    roomPeople: async (id: string) => {
      if (id === 'work') throw new Error('no answer');
      return [person('me', true), person('noor'), person('noor')];
    },
    goDark: vi.fn<(until: Date, allowed: string[]) => Promise<Date | null>>(async () => null),
    relight: async () => {},
    writeFeeling: vi.fn<(memberIds: readonly string[]) => Promise<void>>(async () => {}),
  };
  // Null stands for rooms that have not been read, which is not the same as having none.
  const known = rooms?.map((id) => ({ id, memberId: `me in ${id}` }) as Room) ?? null;
  const light = createLight(calls, () => known);
  return {
    ...light,
    ...light.actions,
    calls,
    reads,
    async answer(nth: number, answer: PauseAnswer | null) {
      reads[nth]?.(answer);
      await settle();
    },
  };
}

it("goes by the backend's clock when the phone's is five minutes fast", async () => {
  const light = open();
  const release = light.start();
  vi.setSystemTime(at(0).getTime() + 200); // the answer took a while
  // The read went out at 0 ms and came back at 200, so the backend's time is set against the
  // midpoint, 100. That makes the phone exactly 300,000 ms fast, and the 200 ms that have passed
  // remain in now().
  await light.answer(0, { endsAt: at(10), serverTime: at(-5).getTime() + 100, lettingSignalsThrough: true });
  expect(light.now()).toEqual(new Date(at(-5).getTime() + 200));
  expect(light.pause.get()).toEqual({ darkUntil: at(10), lettingSignalsThrough: true });
  release();
  expect(light.now()).toEqual(new Date());
  expect(light.pause.get()).toEqual({ darkUntil: null, lettingSignalsThrough: false });
});

it('lets no late answer undo a newer one, or what was chosen since', async () => {
  const light = open();
  light.start();
  await vi.advanceTimersByTimeAsync(60_000);
  // The second read is answered first; the first then no longer carries the latest number and is
  // dropped.
  await light.answer(1, { endsAt: at(10) });
  await light.answer(0, { endsAt: null });
  expect(light.pause.get().darkUntil).toEqual(at(10));

  await vi.advanceTimersByTimeAsync(60_000);
  await light.relight();
  // This read began before relight was done, and a finished change raises the number too, so its
  // answer may not bring the pause back.
  await light.answer(2, { endsAt: at(10) });
  expect(light.pause.get().darkUntil).toBeNull();

  await vi.advanceTimersByTimeAsync(60_000);
  await light.goDark(at(30), false);
  await light.answer(3, { endsAt: null });
  expect(light.pause.get().darkUntil).toEqual(at(30));
});

it('reads again after a change whose answer was lost', async () => {
  const light = open();
  light.start();
  light.calls.goDark.mockRejectedValue(new Error('Timed out'));
  await expect(light.goDark(at(30), false)).rejects.toThrow('Timed out');
  // The failed change started a read of its own, number 1, which outdates number 0 even though
  // that is answered first.
  await light.answer(0, { endsAt: null });
  await light.answer(1, { endsAt: at(30) });
  expect(light.pause.get().darkUntil).toEqual(at(30));
});

it('lets check-ins of everybody through whom the user shares a room with, as far as they can be read', async () => {
  const light = open();
  light.start();
  await light.goDark(at(30), true);
  expect(light.calls.goDark).toHaveBeenCalledWith(at(30), ['noor']);
  expect(light.pause.get().lettingSignalsThrough).toBe(true);
});

it('shares a feeling with every room, and makes the lists on the screen read again', async () => {
  const light = open();
  light.start();
  const hasChanged = vi.fn<() => void>();
  const release = onLedgerStale(hasChanged);
  await light.setFeeling('steady', null, at(60));
  release();
  expect(light.calls.writeFeeling.mock.lastCall?.[0]).toEqual(['me in home', 'me in work']);
  expect(hasChanged).toHaveBeenCalledOnce();
});

it('never lets anybody believe in a change that was not made', async () => {
  // Never started, so each action is refused before any call goes out.
  const nobody = open();
  await expect(nobody.goDark(at(30), false)).rejects.toThrow('Nobody');
  await expect(nobody.relight()).rejects.toThrow('Nobody');
  await expect(nobody.setFeeling('steady', null, at(60))).rejects.toThrow('Nobody');

  const early = open({ rooms: null });
  early.start();
  await expect(early.setFeeling('steady', null, at(60))).rejects.toThrow('not known');
  // With the rooms unknown the list of people is empty: the pause still holds, but it shows nobody
  // as let through.
  await early.goDark(at(30), true);
  expect(early.pause.get()).toEqual({ darkUntil: at(30), lettingSignalsThrough: false });

  const alone = open({ rooms: [] });
  alone.start();
  // Having no rooms is no error; there is simply nothing to write.
  await alone.setFeeling('steady', null, at(60));
  expect(alone.calls.writeFeeling).not.toHaveBeenCalled();
});
