import type { SetupProps } from '@/games/sessions/live/gameProps';
import type { GamePerson } from '@/games/sessions/model/gamePerson';
import { NotThereYet } from '@/ui/NotThereYet';

type Props = SetupProps & {
  people: readonly GamePerson[];
  me: string | null;
  couple: boolean;
  topic: string;
  onTopic: (topic: string) => void;
  onStart: () => void;
};

export function TtSetup({ onBack }: Props) {
  return <NotThereYet title="This or That" onBack={onBack} />;
}
