/*
 * Lists the user's invitations to one room and lets each be cancelled or deleted. The list is read
 * when the screen gains focus and as the connection returns, and once more after a withdrawal.
 * Reads can overlap, so they are numbered and only the newest may set the list or its error. A
 * null list means not yet read, an empty one that there is nothing to show.
 */
import { useFocusEffect } from 'expo-router';
import { useCallback, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { timeOf } from '@/backend/models/time';
import { useOneAtATime } from '@/circles/useOneAtATime';
import { DText } from '@/design/type/DText';
import { type SentInvitation, sentInvitations, withdrawInvitation } from '../invitations';
import { RoomButton } from '../kit/buttons';
import { RoomCard } from '../kit/cards';
import { RoomError, RoomSkeleton } from '../kit/feedback';

/** The invitations to a room that the user has sent, each of which can be taken back. */
export function Sent({ roomId }: { roomId: string }) {
  const [list, setList] = useState<SentInvitation[] | null>(null);
  const [error, setError] = useFailure();
  // `running` holds the id of the invitation being withdrawn. Its own button says so, and the
  // buttons of all the others are disabled until it is done.
  const { running, run } = useOneAtATime();
  const latest = useRef(0);

  const read = useCallback(async () => {
    // With reads 1 and 2 under way, `latest` is 2: the answer to 1 no longer matches and is
    // dropped, even if it comes last.
    const mine = ++latest.current;
    try {
      const sent = await sentInvitations();
      // The server's answer covers every room, so invitations to others are left out here.
      if (mine === latest.current) setList(sent.filter(({ constellationId }) => constellationId === roomId));
    } catch (failure) {
      report(failure, 'couples.sent.read');
      // The list stays as it was, so invitations already on the screen remain above the message.
      if (mine === latest.current) setError(humanError(failure, "We couldn't load your invite. Try again."));
    }
  }, [roomId]);
  useFocusEffect(
    useCallback(
      () =>
        eachTimeOnline(() => {
          setError(null);
          void read();
        }),
      [read],
    ),
  );

  async function withdraw(id: string) {
    setError(null);
    try {
      await withdrawInvitation(id);
      // The list is read again rather than cut by hand. `read` catches its own failures, so the
      // message below about an invite that is still open appears only when the withdrawal itself
      // failed.
      await read();
    } catch (failure) {
      report(failure, 'couples.sent.withdraw');
      setError(humanError(failure, "Your invite wasn't cancelled. It's still open. Try again."));
    }
  }

  // The skeleton is for the first read only; later ones leave the present list standing.
  if (!list && !error) return <RoomSkeleton rows={1} label="Loading your invite" />;
  if (!list?.length && !error) return null;
  return (
    <View style={styles.column}>
      {list?.map((invitation) => (
        <RoomCard key={invitation.id} style={styles.column}>
          <DText s="body.sm">{stateOf(invitation)}</DText>
          <RoomButton
            variant="quiet"
            label={running === invitation.id ? 'One moment…' : isOpen(invitation) ? 'Cancel invite' : 'Delete'}
            disabled={running !== null}
            onPress={() => void run(invitation.id, () => withdraw(invitation.id))}
          />
        </RoomCard>
      ))}
      {error && <RoomError>{error}</RoomError>}
    </View>
  );
}

const isOpen = ({ state }: SentInvitation) => state === 'pending';

/**
 * The expiry is shown as a day in the device's own format and time zone, so the same moment may
 * read as different days on two phones.
 */
function stateOf(invitation: SentInvitation): string {
  const day = new Date(timeOf(invitation.expiresAt)).toLocaleDateString();
  return isOpen(invitation)
    ? `Invite sent to ${invitation.invitee}. It's open until ${day}.`
    : `Your invite to ${invitation.invitee} expired on ${day}. You can send a new one.`;
}

const styles = StyleSheet.create({ column: { gap: 12 } });
