/*
 * Draws the shared NotThereYet notice, titled "Sign in", without any props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function CodeScreen() {
  return <NotThereYet title="Sign in" />;
}
