import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { keptEntries, type KeptLedger } from './keptLedger';
import { createLedger } from './ledger';
import type { LedgerRead } from './ledgerData';
import type { LedgerEntry } from './ledgerEntry';
import { markLedgerStale } from './staleLedgers';

const ROOM = '00000000-0000-4000-8000-000000000001';
const entries = (...names: string[]) => names.map((memberId) => ({ memberId }) as LedgerEntry);
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000 });
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function open(roomId = ROOM, kept: LedgerEntry[] = []) {
  const answers: ((answer: LedgerRead | Promise<never>) => void)[] = [];
  const answer = (at: number, told: LedgerEntry[], withPhotos: Promise<LedgerEntry[] | null> = Promise.resolve(null)) =>
    answers[at]?.({ entries: told, withPhotos });
  const fail = (at: number, error: Error) => answers[at]?.(Promise.reject(error));
  const keep = vi.fn<KeptLedger['keep']>();
  const read = () => new Promise<LedgerRead>((resolve) => answers.push(resolve));
  const ledger = createLedger(roomId, { read, keptOf: () => ({ read: async () => kept, keep }) });
  const release = ledger.start();
  return { ...ledger, answers, answer, fail, keep, release };
}

it('reads every minute, and at once when the user has changed something', async () => {
  const { state, answers, answer, release } = open();
  expect(state.get()).toMatchObject({ entries: [], loading: true, readAt: null });
  answer(0, entries('ada'));
  await settle();
  expect(state.get()).toEqual({ entries: entries('ada'), loading: false, error: null, readAt: 1_000, readFor: ROOM });
  markLedgerStale();
  expect([answers.length, state.get().loading]).toEqual([2, false]);
  vi.advanceTimersByTime(60_000);
  expect(answers).toHaveLength(3);
  release();
  markLedgerStale();
  vi.advanceTimersByTime(60_000);
  expect(answers).toHaveLength(3);
});

it('takes the newest answer alone, and keeps the last entries when a read fails', async () => {
  const { state, answer, fail, refresh } = open();
  void refresh();
  answer(1, entries('new'));
  await settle();
  answer(0, entries('old'));
  await settle();
  expect(state.get().entries).toEqual(entries('new'));
  void refresh();
  fail(2, new Error('row_broken'));
  await settle();
  const error = "We couldn't load this circle. Try again.";
  expect(state.get()).toMatchObject({ entries: entries('new'), error, readAt: 1_000 });
  await vi.advanceTimersByTimeAsync(5_000);
  answer(3, entries('newest'));
  await settle();
  expect(state.get()).toMatchObject({ entries: entries('newest'), error: null });
});

it('shows the members before their photos, and no photos for members of an older answer', async () => {
  const { state, answer, refresh } = open();
  let photos: (told: LedgerEntry[]) => void = () => {};
  answer(0, entries('ada'), new Promise((resolve) => (photos = resolve)));
  await settle();
  expect(state.get()).toMatchObject({ entries: entries('ada'), loading: false });
  void refresh();
  answer(1, entries('noor'), Promise.resolve(entries('noor with a photo')));
  photos(entries('ada with a photo'));
  await settle();
  expect(state.get().entries).toEqual(entries('noor with a photo'));
});

it('shows what the phone has kept until the backend has told something', async () => {
  const { state, answer, fail, keep, refresh } = open(ROOM, entries('last'));
  await settle();
  expect(state.get()).toMatchObject({ entries: entries('last'), loading: true, readAt: null });
  fail(0, new TypeError('Failed to fetch'));
  await settle();
  expect(state.get()).toMatchObject({ entries: entries('last'), loading: false, readFor: null });
  void refresh();
  answer(1, []);
  await settle();
  expect(keep).toHaveBeenCalledExactlyOnceWith([]);
  void refresh();
  fail(2, new TypeError('Failed to fetch'));
  await settle();
  expect(state.get().entries).toEqual([]);
});

it('reads back what was kept, without exact places and what another version has written', () => {
  const ada: LedgerEntry = {
    memberId: 'a',
    displayName: 'Ada',
    tone: 'rose',
    photoUri: null,
    glow: 'steady',
    activity: 'out',
    placeLabel: 'Alfama',
    placeKind: 'home',
    geohash6: 'eyckpy',
    distanceMetres: 0,
    batteryPct: 60,
    capturedAt: '2026-01-05T09:00:00+00:00',
    expiresAt: null,
    darkUntil: null,
    userId: ROOM,
    isSelf: false,
    shares: null,
    batteryMode: 'low',
  };
  expect(keptEntries(JSON.parse(JSON.stringify([ada, 'ada', null])))).toEqual([ada]);
  expect(keptEntries({})).toEqual([]);
});

it('asks nothing about a room that the backend does not know', () => {
  const { state, answers, refresh } = open('demo');
  void refresh();
  expect([answers, state.get().loading]).toEqual([[], false]);
});
