import type { ReactNode } from 'react';
import { useRooms } from '@/rooms/RoomsContext';

type Props = { roomId: string; children: ReactNode };

/** Stands before what belongs to a couple's room. It locks nothing yet, and shows the rest once the rooms are known. */
export function CoupleRoomLock({ roomId, children }: Props) {
  const { roomOf, loaded } = useRooms();
  return roomOf(roomId) || loaded ? children : null;
}
