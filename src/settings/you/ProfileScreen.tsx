import { NotThereYet } from '@/ui/NotThereYet';

export function ProfileScreen() {
  return <NotThereYet title="Profile" />;
}
