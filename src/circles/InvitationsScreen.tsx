import { NotThereYet } from '@/ui/NotThereYet';

export function InvitationsScreen() {
  return <NotThereYet title="Invitations" />;
}
