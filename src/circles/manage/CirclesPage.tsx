/*
 * Lists the user's rooms as cards, above buttons for starting or joining one. The rooms come from
 * the shared context, while the cards fetch their own people and sharing count. A card reads these
 * when the screen gains focus and drops late answers once it loses it. Until they arrive, it shows
 * just the name and the user's part in the room.
 */
import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { MotionList, MotionRow } from '@/design/motion';
import { useFocused } from '@/design/motion/useAwake';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { sharingCounts } from '@/rooms/ledger/presence';
import { readLedger } from '@/rooms/ledger/presenceData';
import { roomPeople } from '@/rooms/members';
import type { Room, RoomPerson } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { Pair } from '@/ui/people/cards';
import { CircleCard } from '@/ui/people/CircleCard';
import { FaceStack } from '@/ui/people/Face';
import { PButton } from '@/ui/people/PButton';
import { PeoplePage } from '@/ui/people/PeoplePage';
import { pgap } from '@/ui/people/pgap';
import { LoadingRows } from '@/ui/people/rows';
import { Headline, Said } from '@/ui/people/texts';
import { RoomsAwaited } from '../RoomsAwaited';
import { peopleCount } from './memberLines';

/** The user's circles, and the ways to one more. */
export function CirclesPage() {
  // Being loaded isn't enough to say that there are no circles: after a failure an empty list
  // proves nothing, so that line needs `failed` to be false too. Rooms already known stay listed
  // below the failure.
  const { rooms, loaded, failed } = useRooms();
  const foot = (
    <Pair>
      <PButton onboarding label="Start a circle" onPress={() => router.navigate('/new/name')} />
      <PButton kind="glass" label="Join with code" onPress={() => router.navigate('/join')} />
    </Pair>
  );
  return (
    <PeoplePage deep foot={foot}>
      <Headline big lead="Your" tail="circles." />
      <View style={styles.circles}>
        {failed && (
          <View style={styles.words}>
            <RoomsAwaited />
          </View>
        )}
        {!loaded && <LoadingRows rows={3} />}
        {loaded && !failed && rooms.length === 0 && (
          <Said style={styles.words}>You're not in a circle yet. Start one, or join with a code someone gave you.</Said>
        )}
        <MotionList>
          {rooms.map((room, i) => (
            <MotionRow key={room.id}>
              <OwnCircle room={room} index={i} />
            </MotionRow>
          ))}
        </MotionList>
      </View>
    </PeoplePage>
  );
}

function OwnCircle({ room: { id, name, isAdmin }, index }: { room: Room; index: number }) {
  const { pageDeep } = useDev2();
  // Undefined until the first answer, which keeps the count and the faces off the card.
  const [people, setPeople] = useState<RoomPerson[]>();
  const [sharing, setSharing] = useState(0);
  const isFocused = useFocused(); // on the circle's own page people may be let in or removed
  useEffect(() => {
    if (!isFocused) return;
    // Turned off on cleanup, so an answer that comes after the focus or the room has changed isn't
    // stored.
    let isShown = true;
    // The two reads don't wait for each other. If one fails it is reported, and its earlier value
    // stays on the card.
    const release = eachTimeOnline(() => {
      roomPeople(id).then((found) => isShown && setPeople(found), reported('constellations.people'));
      readLedger(id).then(
        (entries) => isShown && setSharing(sharingCounts(entries).sharing),
        reported('constellations.ledger'),
      );
    });
    return () => {
      isShown = false;
      release();
    };
  }, [id, isFocused]);

  // The user is left out of the faces but counted in the line: with four people, the line counts
  // four and the stack gets three. The stack is given `memberId` as `id`.
  const others = people?.filter(({ isSelf }) => !isSelf).map((person) => ({ ...person, id: person.memberId }));
  const part = isAdmin ? 'you run it' : 'member';
  return (
    <CircleCard
      index={index}
      name={name}
      line={people ? `${peopleCount(people.length)} · ${part}` : part}
      sharing={sharing > 0 ? `${sharing} sharing` : null}
      faces={others && <FaceStack people={others} size={34} overlap={10} ring={pageDeep} />}
      onPress={() => router.navigate(`/members/${id}`)}
    />
  );
}

const styles = StyleSheet.create({
  circles: { marginTop: pgap.hero, marginHorizontal: 18, gap: pgap.cards },
  words: { marginHorizontal: 6 }, // from the headline's edge on
});
