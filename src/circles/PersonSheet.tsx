import { NotThereYet } from '@/ui/NotThereYet';

export function PersonSheet() {
  return <NotThereYet title="Person" />;
}
