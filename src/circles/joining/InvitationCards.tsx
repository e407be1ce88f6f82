/*
 * Lists the user's open invitations on another screen and answers them there. An answer goes to
 * the backend first; when it let the user in, the rooms are refreshed and the room is opened, and
 * afterwards the list is read again. The outcome line is kept apart from the list, so it outlives
 * the card it is about.
 */
import { type Href, router, useNavigation } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { inviteDestination, inviteOutcomeLine } from '@/backend/models/inviteCard';
import { answerInvitation, type Invitation } from '@/couples/invitations';
import { MotionList, MotionRow } from '@/design/motion';
import { useRoomStores } from '@/rooms/RoomsContext';
import { pgap } from '@/ui/people/pgap';
import { Said } from '@/ui/people/texts';
import { useNews } from '@/ui/useNews';
import { NOTHING_CHANGED } from '../joinLines';
import { type JoinKind, kindOf } from '../joinRequests';
import { InvitationCard, invitationLine } from './InvitationCard';
import { useMyInvitations } from './useFreshList';

/** The invitations that wait for the user, or those of one kind, to be answered in place. */
export function InvitationCards({ kind }: { kind?: JoinKind }) {
  const { list, load } = useMyInvitations();
  const { refresh } = useRoomStores();
  const screen = useNavigation();
  const [outcomeLine, setOutcomeLine] = useFailure();
  // Without a kind every invitation is shown. The stored kind can be finer than couple or circle,
  // so it goes through kindOf: 'friends' counts as a circle.
  const shown = list?.filter((invitation) => !kind || kindOf(invitation.kind) === kind) ?? [];
  const newest = shown.at(-1);
  // Three cases: a sentence for the last invitation shown, null when the list is read but has none
  // to show, and undefined while it has not been read.
  useNews(newest ? invitationLine(newest) : list ? null : undefined);

  async function answer(invitation: Invitation, accept: boolean): Promise<void> {
    setOutcomeLine(null);
    const invited = { kind: kindOf(invitation.kind), circleId: invitation.constellationId };
    try {
      const { outcome, constellationId } = await answerInvitation(invitation.id, accept);
      setOutcomeLine(inviteOutcomeLine(outcome, invited.kind) ?? null);
      if (outcome === 'joined') {
        // The room is new to the user, so the rooms are refreshed before its screen opens.
        await refresh();
        // The user may have moved on during the two awaits, and must not be pulled away from
        // another screen.
        if (screen.isFocused()) router.navigate(inviteDestination(invited, constellationId) as Href);
      }
      await load();
    } catch (error) {
      report(error, 'invitationCards.answer');
      setOutcomeLine(humanError(error, NOTHING_CHANGED));
    }
  }

  // After the last card is answered the list is empty, but the outcome still has to be readable.
  if (shown.length === 0 && !outcomeLine) return null;
  return (
    <View style={styles.column}>
      <MotionList>
        {shown.map((invitation) => (
          <MotionRow key={invitation.id}>
            <InvitationCard invitation={invitation} onAnswer={answer} />
          </MotionRow>
        ))}
      </MotionList>
      <Said error>{outcomeLine}</Said>
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: pgap.cards } });
