/*
 * Renders the shared NotThereYet screen with the title Calendar, without data.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function CalendarScreen() {
  return <NotThereYet title="Calendar" />;
}
