import { NotThereYet } from '@/ui/NotThereYet';

export function MomentScreen() {
  return <NotThereYet title="Moment" />;
}
