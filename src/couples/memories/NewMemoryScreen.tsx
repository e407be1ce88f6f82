import { NotThereYet } from '@/ui/NotThereYet';

export function NewMemoryScreen() {
  return <NotThereYet title="New memory" />;
}
