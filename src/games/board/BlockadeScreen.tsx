/*
 * Shows the `NotThereYet` page under the title Blockade, without any game.
 */
import { NotThereYet } from '@/ui/NotThereYet';

export function BlockadeScreen() {
  return <NotThereYet title="Blockade" />;
}
