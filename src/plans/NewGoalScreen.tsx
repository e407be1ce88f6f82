/*
 * Renders the shared NotThereYet screen, titled New goal, and takes no props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function NewGoalScreen() {
  return <NotThereYet title="New goal" />;
}
