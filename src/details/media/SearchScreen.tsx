import { NotThereYet } from '@/ui/NotThereYet';

export function SearchScreen() {
  return <NotThereYet title="Search" />;
}
