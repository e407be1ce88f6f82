import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  me: GamePerson;
  meHides: boolean;
  onMeHides: (meHides: boolean) => void;
  /** How large the area is. */
  areaLabel: string;
  /** Where it is. */
  around?: string;
  /** The slider's place, from 0 to 1. */
  radiusFraction: number;
  onRadiusFraction: (fraction: number) => void;
  /** Who is inside the area now. */
  inside?: string;
  consent: string;
  label: string;
  onStart?: () => void;
};

export function HcSetup({ onBack }: Props) {
  return <NotThereYet title="Hot and Cold" onBack={onBack} />;
}
