/*
 * Renders the shared NotThereYet screen with the title Goal, without data.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function GoalScreen() {
  return <NotThereYet title="Goal" />;
}
