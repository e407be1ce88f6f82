import { NotThereYet } from '@/ui/NotThereYet';

export function GroupGamesScreen() {
  return <NotThereYet title="Games" />;
}
