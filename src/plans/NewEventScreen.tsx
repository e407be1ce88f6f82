/*
 * Renders the shared NotThereYet screen, titled New event, and takes no props.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function NewEventScreen() {
  return <NotThereYet title="New event" />;
}
