import { NotThereYet } from '@/ui/NotThereYet';

export function StarredScreen() {
  return <NotThereYet title="Starred" />;
}
