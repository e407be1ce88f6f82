import { NotThereYet } from '@/ui/NotThereYet';

export function DistanceScreen() {
  return <NotThereYet title="Distance" />;
}
