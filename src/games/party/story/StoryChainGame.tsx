import type { ControllerProps } from '@/games/sessions/live/gameProps';
import { NotThereYet } from '@/ui/NotThereYet';

export function StoryChainGame({ onBack }: ControllerProps['story']) {
  return <NotThereYet title="Story Chain" onBack={onBack} />;
}
