import { Redirect, useLocalSearchParams } from 'expo-router';
import { NotHere } from '@/ui/routeStates';
import { isRealRoom } from '@/rooms/realRoom';
import { useRooms } from '@/rooms/RoomsContext';
import { MemberSheet } from './MemberSheet';

/** One member of the room that the address names. A couple's room has a page of its own for that. */
export function PersonPage() {
  const { id = '', room } = useLocalSearchParams<{ id?: string; room?: string }>();
  const { roomOf } = useRooms();
  if (!isRealRoom(room)) return <NotHere title="Person" />;
  if (roomOf(room)?.kind === 'couple') return <Redirect href="/couples/info" />;
  return <MemberSheet key={`${room} ${id}`} roomId={room} memberId={id} />;
}
