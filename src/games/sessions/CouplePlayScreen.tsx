/*
 * Renders NotThereYet under the title "Game", without props or state.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function CouplePlayScreen() {
  return <NotThereYet title="Game" />;
}
