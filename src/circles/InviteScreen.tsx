import { NotThereYet } from '@/ui/NotThereYet';

export function InviteScreen() {
  return <NotThereYet title="Invite" />;
}
