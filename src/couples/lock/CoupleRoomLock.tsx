import type { ReactNode } from 'react';
import { useRooms } from '@/rooms/RoomsContext';
import { CoupleProvider } from '../room/CoupleProvider';
import { CouplesLockGate } from './CouplesLockGate';
import { roomPageLock } from './session';

type Props = {
  roomId: string;
  /** Stands until it is known what kind of room it is. */
  waiting?: ReactNode;
  children: ReactNode;
};

/** Stands before a page that any room can have. The couple's is locked like the room itself. */
export function CoupleRoomLock({ roomId, waiting = null, children }: Props) {
  const { roomOf, loaded } = useRooms();
  switch (roomPageLock(roomOf(roomId)?.kind, loaded)) {
    case 'open':
      return children;
    case 'wait':
      return waiting;
    case 'lock':
      return (
        <CoupleProvider>
          <CouplesLockGate>{children}</CouplesLockGate>
        </CoupleProvider>
      );
  }
}
