import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createLedger } from './ledger';
import type { LedgerEntry } from './ledgerEntry';
import { markLedgerStale } from './staleLedgers';

const ROOM = '00000000-0000-4000-8000-000000000001';
const entries = (...names: string[]) => names.map((memberId) => ({ memberId }) as LedgerEntry);
const settle = () => vi.advanceTimersByTimeAsync(0);

beforeEach(() => void vi.useFakeTimers({ now: 1_000 }));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function open(roomId = ROOM) {
  const answers: ((answer: LedgerEntry[] | Promise<never>) => void)[] = [];
  const ledger = createLedger(roomId, () => new Promise((resolve) => answers.push(resolve)));
  const release = ledger.start();
  return { ...ledger, answers, release };
}

it('reads every minute, and at once when the user has changed something', async () => {
  const { state, answers, release } = open();
  expect(state.get()).toMatchObject({ entries: [], loading: true, readAt: null });
  answers[0]?.(entries('ada'));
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
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const { state, answers, refresh } = open();
  void refresh();
  answers[1]?.(entries('new'));
  await settle();
  answers[0]?.(entries('old'));
  await settle();
  expect(state.get().entries).toEqual(entries('new'));
  void refresh();
  answers[2]?.(Promise.reject(new Error('row_broken')));
  await settle();
  const error = "We couldn't load this circle. Try again.";
  expect(state.get()).toMatchObject({ entries: entries('new'), error, readAt: 1_000 });
});

it('asks nothing about a room that the backend does not know', () => {
  const { state, answers, refresh } = open('demo');
  void refresh();
  expect([answers, state.get().loading]).toEqual([[], false]);
});
