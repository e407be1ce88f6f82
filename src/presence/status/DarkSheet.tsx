import { NotThereYet } from '@/ui/NotThereYet';

export function DarkSheet() {
  return <NotThereYet title="Go dark" />;
}
