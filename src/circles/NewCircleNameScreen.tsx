import { NotThereYet } from '@/ui/NotThereYet';

export function NewCircleNameScreen() {
  return <NotThereYet title="New circle" />;
}
