import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function ThisOrThatGame({ onBack }: ControllerProps['thisorthat']) {
  return <NotThereYet title="This or That" onBack={onBack} />;
}
