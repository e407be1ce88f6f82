import { NotThereYet } from '@/ui/NotThereYet';

export function NewMomentScreen() {
  return <NotThereYet title="New moment" />;
}
