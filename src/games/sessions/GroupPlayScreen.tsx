/*
 * Renders NotThereYet under the title "Game", without props or state.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function GroupPlayScreen() {
  return <NotThereYet title="Game" />;
}
