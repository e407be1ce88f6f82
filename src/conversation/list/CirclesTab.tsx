import { NotThereYet } from '@/ui/NotThereYet';

export function CirclesTab() {
  return <NotThereYet title="Circles" />;
}
