/*
 * Lets the user pick a circle, or takes the one named in the route, and shows its code with ways
 * to pass it on. The selected id leads to a room, the room to `useInviteCode`, and the code that
 * comes back feeds both the card and the buttons at the foot. A code is read only for a room that
 * the user is an admin of.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { sharing } from '@/platform/files/sharing';
import { useRooms } from '@/rooms/RoomsContext';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { PPill } from '@/ui/people/PPill';
import { Headline, PKicker, Said } from '@/ui/people/texts';
import { RoomsAwaited } from '../RoomsAwaited';
import { InviteCodeCard } from './InviteCodeCard';
import { inviteLink } from './inviteLink';
import { useInviteCode } from './useInviteCode';

/** Hands out the code of a circle that the user runs. */
export function InvitePage() {
  // Without an id in the route the page starts with no circle and offers a choice.
  const { id } = useLocalSearchParams<{ id?: string }>();
  const { rooms, roomOf, loaded, failed } = useRooms();
  // The route's id is only the first value; pressing a pill replaces it.
  const [selectedId, select] = useState(id);
  const room = selectedId === undefined ? undefined : roomOf(selectedId);
  // With no room, or one that others run, the hook works without a room: it reads nothing and
  // `code` stays null.
  const invite = useInviteCode(room?.id ?? null, room?.isAdmin ?? false);
  const { code } = invite;
  // Stays empty when the route names a circle, which hides the pills.
  const own = id === undefined ? rooms.filter(({ isAdmin }) => isAdmin) : [];

  // Sends the bare link, whereas the card's Share button sends a sentence around it. A rejected
  // share is swallowed, as the caller doesn't wait for it.
  const shareLink = () => code !== null && sharing.text(inviteLink(code)).catch(() => {});
  // Shown in every state. Both buttons wait for `code`, so they are disabled while it loads,
  // before a circle is chosen and for circles that others run.
  const foot = (
    <>
      <PButton label="Share the link" disabled={code === null} onPress={() => void shareLink()} />
      <PButton
        kind="raised"
        label="Send the code in a message"
        disabled={code === null}
        onPress={() => router.navigate('/signals')}
      />
    </>
  );
  // Below, the unknown rooms are handled before the missing room: until the list has loaded,
  // `room` may be undefined although the route names a circle, and the page would wrongly ask the
  // user to choose one.
  return (
    <PeoplePage fade foot={foot}>
      {room && (
        <PKicker text style={styles.kicker}>
          {room.name}
        </PKicker>
      )}
      <Headline lead="Invite" tail="someone." />
      {own.length > 0 && (
        <View style={styles.circles}>
          {own.map((circle) => (
            <PPill
              key={circle.id}
              size="lg"
              kind={circle.id === selectedId ? 'wash' : 'raised'}
              label={circle.name}
              onPress={() => select(circle.id)}
            />
          ))}
        </View>
      )}
      <View style={styles.code}>
        {!loaded || failed ? (
          <RoomsAwaited />
        ) : !room ? (
          <Said>Choose a circle to invite them to.</Said>
        ) : room.isAdmin ? (
          <>
            <InviteCodeCard {...invite} circleName={room.name} />
            <Said>Anyone who uses the code or the QR asks to join. An admin lets them in.</Said>
          </>
        ) : (
          <Said>Only the people who run {room.name} can share its invite code.</Said>
        )}
      </View>
    </PeoplePage>
  );
}

const styles = StyleSheet.create({
  kicker: { marginBottom: pgap.note },
  circles: { marginTop: pgap.card, flexDirection: 'row', flexWrap: 'wrap', gap: pgap.chips },
  code: { marginTop: pgap.card, gap: pgap.cards },
});
