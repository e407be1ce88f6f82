import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function TwoTruthsGame({ onBack }: ControllerProps['truths']) {
  return <NotThereYet title="Two Truths and a Lie" onBack={onBack} />;
}
