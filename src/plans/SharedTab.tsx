/*
 * Renders the shared NotThereYet screen with the title Shared, without data.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function SharedTab() {
  return <NotThereYet title="Shared" />;
}
