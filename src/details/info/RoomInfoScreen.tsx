/*
 * Decides from the route's parameters whether to show a circle, a person, a redirect or a notice.
 * The id is checked first, then the couple lock wraps everything that loads. Inside, the room
 * comes from the store and the members from a separate reading, and both must be there before
 * CircleInfo or ContactInfo is drawn. A room that disappears while open is kept long enough for
 * the page to end in order.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useReading } from '@/rooms/useReading';
import { NotHere } from '@/ui/routeStates';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { space } from '@/design/tokens/dev2Scales';
import { roomMembers } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import { useRooms } from '@/rooms/RoomsContext';
import { Button } from '@/ui/dev2/Button';
import { useBusy } from '@/ui/useBusy';
import { LoadingRows } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XLine } from '../kit/texts';
import { CircleInfo } from './CircleInfo';
import { ContactInfo } from './ContactInfo';

/** The info of a chat, or of one of its people. */
export function RoomInfoScreen() {
  const { id, person } = useLocalSearchParams<{ id: string; person?: string }>();
  if (!isRealRoom(id)) return <NotHere title="Info" />;
  // The key remounts ChatInfo when room or person changes. Without it the kept room of one chat
  // could show up under the id of the next.
  return (
    <CoupleRoomLock roomId={id} title="Info">
      <ChatInfo key={`${id} ${person}`} roomId={id} person={isRealRoom(person) ? person : null} />
    </CoupleRoomLock>
  );
}

function ChatInfo({ roomId, person }: { roomId: string; person: string | null }) {
  const { roomOf } = useRooms();
  const found = roomOf(roomId);
  const [kept, setKept] = useState(found); // leaving takes the room away while its screen is still there
  // Setting state during rendering makes React render again at once, before children are drawn.
  // The comparison with `kept` ends this after one extra pass.
  if (found && found !== kept) setKept(found);
  const room = found ?? kept;
  const { members, hasFailed, reload } = useMembers(roomId, found !== undefined);

  if (!room) return <NotHere title="Info" line="You're not in this chat." />;
  if (room.kind === 'couple') return <Redirect href="/couples/info" />;
  // A direct room has a single other person, so it opens as a contact even without `person`.
  const isContact = person !== null || room.kind === 'direct';
  if (members === null) {
    return (
      <Shell title={isContact ? 'Contact info' : 'Circle info'}>
        {hasFailed ? <Failed onRetry={reload} /> : <LoadingRows rows={4} />}
      </Shell>
    );
  }
  // An empty list is an answer, unlike null above: the user is in no such room.
  if (members.length === 0) return <NotHere title="Info" line="You're not in this chat." />;
  if (!isContact) return <CircleInfo room={room} members={members} />;
  // With `person` set, the member id must match; without it, the first member who isn't the user
  // is taken. The next line also turns away a `person` that is the user's own id.
  const them = members.find(({ memberId, isSelf }) => (person ? memberId === person : !isSelf));
  if (!them || them.isSelf) return <NotHere title="Contact info" line="That person isn't in this chat." />;
  return <ContactInfo room={room} them={them} />;
}

function Failed({ onRetry }: { onRetry: () => Promise<void> }) {
  const { busy, press } = useBusy(onRetry);
  return (
    <View style={styles.failed}>
      <XLine error>We couldn't load who is in this chat. Try again.</XLine>
      <Button variant="secondary" label="Try again" busy={busy} onPress={press} />
    </View>
  );
}

/** A room's members. They are read again when the room is none of the user's any more: then there are none. */
function useMembers(roomId: string, isMine: boolean) {
  const { answer: members = null, error, load } = useReading(() => roomMembers(roomId), 'chatInfo.members');
  const wasMine = useRef(isMine);
  useEffect(() => {
    // Reads again only on the change from being in the room to not being in it. A page opened on a
    // room that isn't the user's has its first reading already and needs no second.
    if (wasMine.current && !isMine) void load();
    wasMine.current = isMine;
  }, [isMine, load]);
  return { members, hasFailed: error !== null, reload: load };
}

const styles = StyleSheet.create({ failed: { gap: space.g12 } });
