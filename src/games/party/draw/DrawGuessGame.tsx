import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function DrawGuessGame({ onBack }: ControllerProps['draw']) {
  return <NotThereYet title="Draw and Guess" onBack={onBack} />;
}
