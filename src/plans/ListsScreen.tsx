/*
 * Renders the shared NotThereYet screen with the title Lists, without data.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function ListsScreen() {
  return <NotThereYet title="Lists" />;
}
