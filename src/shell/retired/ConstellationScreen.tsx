/*
 * Draws the shared NotThereYet notice, titled "Circle", without any props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function ConstellationScreen() {
  return <NotThereYet title="Circle" />;
}
