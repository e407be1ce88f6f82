import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  /** The circle's name. */
  where: string;
  people: readonly GamePerson[];
  me: string | null;
  deck: string;
  onDeck: (deck: string) => void;
  /** Who has said yes to the spicy deck. */
  spicyYes: readonly string[];
  onSpicy: (on: boolean) => void;
  onStart: () => void;
};

export function MlSetup({ onBack }: Props) {
  return <NotThereYet title="Most Likely To" onBack={onBack} />;
}
