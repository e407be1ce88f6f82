/*
 * Draws the shared NotThereYet notice, titled "Date", without any props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function EventScreen() {
  return <NotThereYet title="Date" />;
}
