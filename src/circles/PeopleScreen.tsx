import { NotThereYet } from '@/ui/NotThereYet';

export function PeopleScreen() {
  return <NotThereYet title="People" />;
}
