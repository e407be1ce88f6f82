import { NotThereYet } from '@/ui/NotThereYet';

export function UsTab() {
  return <NotThereYet title="Us" />;
}
