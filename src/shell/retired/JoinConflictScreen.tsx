/*
 * Draws the shared NotThereYet notice, titled "Join a circle", without props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function JoinConflictScreen() {
  return <NotThereYet title="Join a circle" />;
}
