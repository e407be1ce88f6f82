/*
 * Turns the address of a circle's games page into a lobby, a redirect or a notice. The checks run
 * from cheap to specific: the id itself, then the room, then its kind.
 */
import { Redirect, useLocalSearchParams } from 'expo-router';
import { isRealRoom } from '@/rooms/realRoom';
import { isCouple, isDirect } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';
import { NotHere, Waiting } from '@/ui/routeStates';
import { Lobby } from './Lobby';
import { triviaStart } from './triviaStart';

type Params = { circle: string; start?: string; pack?: string; timed?: string };

/** The games of one circle, opened with a setup where the address says so. */
export function GroupGames() {
  const { circle, start, pack, timed } = useLocalSearchParams<Params>();
  const { roomOf, loaded, failed } = useRooms();
  if (!isRealRoom(circle)) return <NotHere title="Games" />;
  const room = roomOf(circle);
  // A missing room counts as absent only after a load that succeeded; before that, or after a
  // failure, the page keeps waiting.
  if (!room && (!loaded || failed)) return <Waiting title="Games" label="Loading games" />;
  if (!room) return <NotHere title="Games" />;
  if (isCouple(room)) return <Redirect href={{ pathname: '/couples', params: { place: 'games' } }} />;
  if (isDirect(room)) return <NotHere title="Games" />;
  return (
    <Lobby
      key={room.id}
      circleId={room.id}
      name={room.name}
      startStory={start === 'story'}
      startTrivia={start === 'trivia' ? triviaStart(pack, timed) : undefined}
    />
  );
}
