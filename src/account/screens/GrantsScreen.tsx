import { NotThereYet } from '@/ui/NotThereYet';

export function GrantsScreen() {
  return <NotThereYet title="Permissions" />;
}
