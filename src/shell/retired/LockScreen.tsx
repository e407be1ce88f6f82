/*
 * Draws the shared NotThereYet notice, titled "Lock screen", without props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function LockScreen() {
  return <NotThereYet title="Lock screen" />;
}
