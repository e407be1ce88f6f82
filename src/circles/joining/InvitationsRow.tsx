import { router } from 'expo-router';
import { InviteBanner } from '@/ui/people/InviteBanner';
import { useMyInvitations } from './useFreshList';

/** Tells of the invitations that wait for the user, and leads to them. */
export function InvitationsRow() {
  const count = useMyInvitations().list?.length ?? 0;
  if (count === 0) return null;
  return (
    <InviteBanner
      count={count}
      words={`Invitation${count === 1 ? '' : 's'} waiting for your answer`}
      onPress={() => router.navigate('/invitations')}
    />
  );
}
