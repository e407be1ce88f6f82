import { NotThereYet } from '@/ui/NotThereYet';

export function WatchScreen() {
  return <NotThereYet title="Watch together" />;
}
