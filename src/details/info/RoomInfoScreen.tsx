import { Redirect, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { report } from '@/backend/client/report';
import { NotHere } from '@/ui/routeStates';
import { CoupleRoomLock } from '@/couples/lock/CoupleRoomLock';
import { space } from '@/design/tokens/dev2Scales';
import { roomMembers } from '@/rooms/members';
import { isRealRoom } from '@/rooms/realRoom';
import type { RoomMember } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';
import { Button } from '@/ui/dev2/Button';
import { LoadingRows } from '../kit/rows';
import { Shell } from '../kit/Shell';
import { XLine } from '../kit/texts';
import { CircleInfo } from './CircleInfo';
import { ContactInfo } from './ContactInfo';

/** The info of a chat, or of one of its people. */
export function RoomInfoScreen() {
  const { id, person } = useLocalSearchParams<{ id: string; person?: string }>();
  if (!isRealRoom(id)) return <NotHere title="Info" />;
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
  if (found && found !== kept) setKept(found);
  const room = found ?? kept;
  const { members, problem, reload } = useMembers(room?.id, found !== undefined);

  if (!room) return <NotHere title="Info" line="You're not in this chat." />;
  if (room.kind === 'couple') return <Redirect href="/couples/info" />;
  const isContact = person !== null || room.kind === 'direct';
  if (members === null) {
    return (
      <Shell title={isContact ? 'Contact info' : 'Circle info'}>
        {problem ? <Failed line={problem} onRetry={reload} /> : <LoadingRows rows={4} />}
      </Shell>
    );
  }
  if (members.length === 0) return <NotHere title="Info" line="You're not in this chat." />;
  if (!isContact) return <CircleInfo room={room} members={members} />;
  const them = members.find(({ memberId, isSelf }) => (person ? memberId === person : !isSelf));
  if (!them || them.isSelf) return <NotHere title="Contact info" line="That person isn't in this chat." />;
  return <ContactInfo room={room} them={them} />;
}

const Failed = ({ line, onRetry }: { line: string; onRetry: () => void }) => (
  <View style={styles.failed}>
    <XLine error>{line}</XLine>
    <Button variant="secondary" label="Try again" onPress={onRetry} />
  </View>
);

/**
 * A room's members, read again whenever the screen comes to the front, and when the room is none of the user's any more:
 * then there are none. A read that fails keeps the last ones.
 */
function useMembers(roomId: string | undefined, isMine: boolean) {
  const [members, setMembers] = useState<RoomMember[] | null>(null);
  const [problem, setProblem] = useState<string | null>(null);
  const [asked, setAsked] = useState(0);
  useFocusEffect(
    useCallback(() => {
      if (!roomId) return;
      let isCurrent = true;
      async function read(id: string) {
        setProblem(null);
        try {
          const found = await roomMembers(id);
          if (isCurrent) setMembers(found);
        } catch (error) {
          report(error, 'chatInfo.members');
          if (isCurrent) setProblem("We couldn't load who is in this chat. Try again.");
        }
      }
      void read(roomId);
      return () => void (isCurrent = false);
      // oxlint-disable-next-line react-hooks/exhaustive-deps -- the last two only ask for another read
    }, [roomId, isMine, asked]),
  );
  return { members, problem, reload: () => setAsked((count) => count + 1) };
}

const styles = StyleSheet.create({ failed: { gap: space.g12 } });
