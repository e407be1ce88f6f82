/*
 * Tests the owner view and `summarise` without a backend. The calls are handed in as plain
 * functions, so each test decides what is answered and when.
 */
import { expect, it } from 'vitest';
import type { OwnerReport, OwnerStats } from './ownerStats';
import { createOwnerView } from './ownerView';
import { summarise } from './summarise';

const reportOf = (days: number): OwnerReport => ({ ok: true, stats: { days } as OwnerStats });

it('shows the days that were chosen last, in whatever order the answers come', async () => {
  const answers: Record<number, (report: OwnerReport) => void> = {};
  const { state, check, choose } = createOwnerView({
    checkOwner: async () => 'owner',
    loadOwnerStats: (days) => new Promise((resolve) => void (answers[days] = resolve)),
  });
  const done = [check()];
  // Lets the check get its answer and ask for the default 30 days. Without this turn, that request
  // would come after the two below and count as the latest.
  await Promise.resolve();
  done.push(choose(90), choose(7));
  answers[7]?.(reportOf(7));
  answers[90]?.(reportOf(90));
  // An overtaken failure must be dropped just as an overtaken report is.
  answers[30]?.({ ok: false, reason: 'offline' });
  await Promise.all(done);
  expect(state.get()).toEqual({ days: 7, view: { kind: 'ready', stats: { days: 7 } } });
});

it('asks for no figures until it is known that somebody may see them, and keeps the choice meanwhile', async () => {
  const asked: number[] = [];
  let answer: 'owner' | 'not-owner' | 'offline' = 'owner';
  const { state, check, choose } = createOwnerView({
    checkOwner: async () => answer,
    // `push` returns the new length, which is at least 1, so the expression yields `days`.
    loadOwnerStats: async (days) => reportOf(asked.push(days) && days),
  });
  await choose(90);
  answer = 'offline';
  await check();
  expect(state.get().view).toEqual({ kind: 'offline' });
  expect(asked).toEqual([90]);
  answer = 'owner';
  await check();
  // The second 90 shows that the choice outlived the failed check.
  expect(asked).toEqual([90, 90]);
});

// Covers no rows, rows of zeros, and a tie: 3 occurs on days 1 and 3, and the first one wins.
it.each<[number[], number, string | null]>([
  [[], 0, null],
  [[0, 0], 0, null],
  [[1, 3, 0, 3], 7, 'day 1'],
])('sums %j up to %i with the peak on %s', (figures, total, peak) => {
  const { peak: row, ...rest } = summarise(
    figures.map((n, at) => ({ n, day: `day ${at}` })),
    'n',
  );
  expect({ ...rest, peak: row?.day ?? null }).toEqual({ total, peak });
});
