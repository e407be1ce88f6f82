import type { ComponentProps, ReactNode } from 'react';
import { useRooms } from '@/rooms/RoomsContext';
import { CoupleProvider } from '../room/CoupleProvider';
import { ChatAwaited } from './ChatAwaited';
import { CouplesLockGate } from './CouplesLockGate';
import { roomPageLock } from './session';

type Props = ComponentProps<typeof ChatAwaited> & { roomId: string; children: ReactNode };

/** Stands before a page that any room can have. The couple's is locked like the room itself. */
export function CoupleRoomLock({ roomId, children, ...awaited }: Props) {
  const { roomOf, loaded, failed } = useRooms();
  switch (roomPageLock(roomOf(roomId)?.kind, loaded && !failed)) {
    case 'open':
      return children;
    case 'wait':
      return <ChatAwaited {...awaited} />;
    case 'lock':
      return (
        <CoupleProvider>
          <CouplesLockGate>{children}</CouplesLockGate>
        </CoupleProvider>
      );
  }
}
