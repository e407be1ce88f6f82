/*
 * Holds the state behind the owner screen. `check` asks whether the user may see the figures and,
 * if so, hands over to `choose`, which loads them for the chosen days.
 */
import { createStore } from '@/store';
import type { OwnerCheck, OwnerReport, OwnerStats, OwnerWindow } from './ownerStats';

/** What it asks of the backend. Neither call fails. */
type OwnerCalls = {
  checkOwner(): Promise<OwnerCheck>;
  loadOwnerStats(days: OwnerWindow): Promise<OwnerReport>;
};

type OwnerView =
  | { kind: 'checking' | 'loading' | 'not-owner' | 'busy' | 'offline' }
  | { kind: 'ready'; stats: OwnerStats };

/** What the owner view shows, and the days that were chosen last. */
export function createOwnerView(calls: OwnerCalls) {
  const state = createStore<{ days: OwnerWindow; view: OwnerView }>({ days: 30, view: { kind: 'checking' } });
  let latest = 0;

  async function choose(days: OwnerWindow): Promise<void> {
    // Each choice takes a number. If 90 takes 2 and 7 then takes 3, the answer for 90 finds
    // `latest` at 3 and is dropped, however late it comes.
    const mine = ++latest;
    state.set({ days, view: { kind: 'loading' } });
    const report = await calls.loadOwnerStats(days);
    if (mine !== latest) return;
    state.set({ days, view: report.ok ? { kind: 'ready', stats: report.stats } : { kind: report.reason } });
  }

  async function check(): Promise<void> {
    // The days are carried through the check, so trying again loads the span chosen before.
    const { days } = state.get();
    state.set({ days, view: { kind: 'checking' } });
    const answer = await calls.checkOwner();
    if (answer === 'owner') await choose(days);
    else state.set({ days, view: { kind: answer } });
  }

  return { state, check, choose };
}
