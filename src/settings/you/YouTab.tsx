import { NotThereYet } from '@/ui/NotThereYet';

export function YouTab() {
  return <NotThereYet title="You" />;
}
