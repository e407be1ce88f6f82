import { NotThereYet } from '@/ui/NotThereYet';

export function MembersScreen() {
  return <NotThereYet title="Members" />;
}
