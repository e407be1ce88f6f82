import type { ReactNode } from 'react';
import { useRooms } from '@/rooms/RoomsContext';

type Props = {
  roomId: string;
  /** Stands until it is known what kind of room it is. */
  waiting?: ReactNode;
  children: ReactNode;
};

/** Stands before what belongs to a couple's room. It locks nothing yet, and shows the rest once the rooms are known. */
export function CoupleRoomLock({ roomId, waiting = null, children }: Props) {
  const { roomOf, loaded } = useRooms();
  return roomOf(roomId) || loaded ? children : waiting;
}
