/*
 * Takes the user from a circle just made to its first people. The id in the route leads to the
 * invite code and, below it, to those inside, with the join requests for whoever runs the circle.
 * The page also works before the list of rooms has the circle, with a general name in place of its
 * own. Answering a request reads the people again, and Done leads out.
 */
import { router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { startOver } from '@/account/journey';
import { useJourney } from '@/account/JourneyContext';
import { joinNames } from '@/joinNames';
import { isRealRoom } from '@/rooms/realRoom';
import { useRooms } from '@/rooms/RoomsContext';
import { splitName } from '@/ui/classic/splitName';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { GroupCard } from '@/ui/people/cards';
import { Face } from '@/ui/people/Face';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { Row } from '@/ui/people/Row';
import { LoadingRows } from '@/ui/people/rows';
import { Headline, RowTag, Said, SectionTitle } from '@/ui/people/texts';
import { InviteCodeCard } from '../codes/InviteCodeCard';
import { useInviteCode } from '../codes/useInviteCode';
import { JoinRequestCards } from '../joining/JoinRequestCards';
import { useArrivals } from './useArrivals';
import { useInvitedFirst } from './useInvitedFirst';

/** Hands out a new circle's code, and shows who comes in by it. */
export function NewCircleCodePage() {
  const { id } = useLocalSearchParams<{ id?: string }>();
  const { journey } = useJourney();
  const { roomOf } = useRooms();
  const finish = useFinishFlow();
  // Without a real id the page still opens, but `runsIt` is false and the section with the people
  // is left out.
  const roomId = isRealRoom(id) ? id : null;
  const room = roomId === null ? undefined : roomOf(roomId);
  const name = room?.name ?? 'Your circle';
  const runsIt = roomId !== null && (room?.isAdmin ?? true); // it is the user's own, even before it is in the list
  const invite = useInviteCode(roomId, runsIt);

  function done() {
    // Somebody whose journey is not ready has steps left and goes on to the location permission.
    // Others finish at the circle's thread; with no real id, null is handed over instead of a path
    // with "null" in it.
    if (journey.kind !== 'ready') startOver(router, '/permissions/location');
    else finish(roomId && `/thread/${roomId}`, FLOWS.startCircle);
  }
  const { lead = '', strong } = splitName(name);
  return (
    <PeoplePage fade foot={<PButton label="Done" onPress={done} />}>
      <Headline lead={lead} tail={strong} />
      <View style={styles.code}>
        <InviteCodeCard {...invite} circleName={name} />
      </View>
      {roomId !== null && <PeopleInside key={roomId} roomId={roomId} runsIt={runsIt} />}
    </PeoplePage>
  );
}

function PeopleInside({ roomId, runsIt }: { roomId: string; runsIt: boolean }) {
  const { list: people, failed, load } = useArrivals(roomId);
  // How many requests the cards last reported through `onCount`. For those who do not run the
  // circle no cards are drawn, and it stays 0.
  const [asking, setAsking] = useState(0);
  // Takes out whoever is already inside, so that nobody is called invited and shown as a member at
  // once. While the people are unread nobody is taken out, which is why the sentence about invites
  // waits for `people` too.
  const invited = useInvitedFirst().filter(({ userId }) => !people?.some((person) => person.userId === userId));
  // Waiting is said if at most one person is inside, nobody was invited and no request is open.
  // With the user alone and one request, `asking` is 1 and the sentence goes, since somebody has
  // used the code.
  return (
    <View style={styles.section}>
      <SectionTitle title="People in this circle" />
      {!people && !failed && <LoadingRows />}
      {failed && <Said>We couldn't load the people in this circle.</Said>}
      {people && people.length > 0 && (
        <GroupCard motion>
          {people.map(({ memberId, userId, name, tone, role, isSelf, isNew }) => (
            <Row
              key={memberId}
              face={<Face size={36} name={name} tone={tone} userId={userId} you={isSelf} ringed={isSelf || isNew} />}
              title={isSelf ? 'You' : name}
              sub={isSelf ? undefined : isNew ? 'Just joined' : 'In this circle'}
              subAccent={isNew}
              lit={isNew}
              right={<RowTag>{role === 'host' ? 'Host' : 'Member'}</RowTag>}
            />
          ))}
        </GroupCard>
      )}
      {people && invited.length > 0 && <Said>Invite sent to {joinNames(invited.map(({ name }) => name))}.</Said>}
      {people && people.length < 2 && invited.length === 0 && asking === 0 && (
        <Said>Waiting for people to use the code.</Said>
      )}
      {runsIt && <JoinRequestCards roomId={roomId} onCount={setAsking} onAnswered={() => void load()} />}
      <Said>Anyone who uses the code asks to join. You let them in.</Said>
    </View>
  );
}

const styles = StyleSheet.create({
  code: { marginTop: pgap.card },
  section: { gap: pgap.section },
});
