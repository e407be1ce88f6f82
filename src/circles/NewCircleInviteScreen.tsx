import { NotThereYet } from '@/ui/NotThereYet';

export function NewCircleInviteScreen() {
  return <NotThereYet title="Invite to your circle" />;
}
