/*
 * Renders NotThereYet under the title "Game", without props or state.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function CoupleGameScreen() {
  return <NotThereYet title="Game" />;
}
