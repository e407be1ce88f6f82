import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  me: GamePerson;
  /** Without one, whoever joins. */
  other?: GamePerson;
  four: boolean;
  /** Absent where only two can play. */
  onFour?: (four: boolean) => void;
  /** Walls each: 6 or 10. */
  walls: number;
  onWalls: (walls: number) => void;
  timed: boolean;
  onTimed: (timed: boolean) => void;
  label: string;
  onStart?: () => void;
};

export function BkSetup({ onBack }: Props) {
  return <NotThereYet title="Blockade" onBack={onBack} />;
}
