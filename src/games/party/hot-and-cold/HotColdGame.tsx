import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function HotColdGame({ onBack }: ControllerProps['hotcold']) {
  return <NotThereYet title="Hot and Cold" onBack={onBack} />;
}
