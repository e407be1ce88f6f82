import { NotThereYet } from '@/ui/NotThereYet';

export function JoinRequestScreen() {
  return <NotThereYet title="Join request" />;
}
