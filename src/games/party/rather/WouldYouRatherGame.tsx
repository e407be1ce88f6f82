import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function WouldYouRatherGame({ onBack }: ControllerProps['rather']) {
  return <NotThereYet title="Would You Rather" onBack={onBack} />;
}
