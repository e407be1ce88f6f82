/*
 * Shows the `NotThereYet` page under the title Dice, without any game.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function DiceScreen() {
  return <NotThereYet title="Dice" />;
}
