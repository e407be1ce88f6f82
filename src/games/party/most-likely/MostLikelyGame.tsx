import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function MostLikelyGame({ onBack }: ControllerProps['mostlikely']) {
  return <NotThereYet title="Most Likely To" onBack={onBack} />;
}
