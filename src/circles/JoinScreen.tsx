import { NotThereYet } from '@/ui/NotThereYet';

export function JoinScreen() {
  return <NotThereYet title="Join a circle" />;
}
