import type { PlanView } from './planView';

type Props = { view: PlanView; onView: (view: PlanView) => void };

/** The couple's plans, as a calendar or as lists. Empty until the app has them. */
export function Plans(_props: Props) {
  return null;
}
