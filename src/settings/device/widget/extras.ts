/*
 * Reads goals and events side by side and keeps the first of each, in the widget's words, in a
 * store. Each reading takes a number from `latest`, and only the one with the newest number may
 * store its result or report its failure.
 */
import { report } from '@/backend/client/report';
import { whenLabel } from '@/calls/planWords';
import { onFrontChange } from '@/platform/background/foreground';
import { readEvents } from '@/plans/data/events';
import { readGoals } from '@/plans/data/goals';
import { goalLine, goalPct } from '@/plans/data/goalWords';
import { createStore } from '@/store';
import type { WidgetEvent, WidgetGoal } from './snapshot';

export type Extras = { goal: WidgetGoal | null; next: WidgetEvent | null };

const NONE: Extras = { goal: null, next: null };

const calls = { readGoals, readEvents };

/** A circle's newest open goal and its next date, read anew whenever the app comes to the front. */
export function createExtras(roomId: string | null, { readGoals, readEvents } = calls) {
  const state = createStore(NONE);
  let latest = 0;

  async function read(id: string): Promise<void> {
    // When a second reading starts while the first is waiting, `latest` goes from 1 to 2, and the
    // first, holding 1, is dropped on arrival.
    const mine = ++latest;
    // Emptied first, so a failed reading leaves nulls and not the former goal.
    state.set(NONE);
    try {
      const [[goal], [event]] = await Promise.all([readGoals(id), readEvents(id)]);
      if (mine !== latest) return;
      state.set({
        goal: goal ? { title: goal.title, detail: goalLine(goal), pct: goalPct(goal) } : null,
        next: event ? { title: event.title, at: event.at.getTime(), detail: whenLabel(event.at, new Date()) } : null,
      });
    } catch (error) {
      if (mine === latest) report(error, 'widget.extras');
    }
  }

  return {
    state,
    start(): () => void {
      if (roomId === null) return () => {};
      void read(roomId);
      const release = onFrontChange((inFront) => inFront && void read(roomId));
      return () => {
        // Outdates a reading that is still under way, so nothing of it arrives after the stop.
        latest++;
        release();
      };
    },
  };
}
