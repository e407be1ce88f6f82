import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function BlockadeGame({ onBack }: ControllerProps['blockade']) {
  return <NotThereYet title="Blockade" onBack={onBack} />;
}
