import type { Room } from '@/rooms/room';
import { useForeseenPeople } from '../state/useForeseenPeople';
import { ChatHead } from './ChatHead';
import { ListStatus } from './ListStatus';
import { ThreadStage } from './ThreadStage';

/** What stands in a chat's place while its code loads: its own ground, and its head with all that is known. */
export function OpeningChat({ room }: { room: Room }) {
  return (
    <ThreadStage isPlain>
      <ChatHead roomId={room.id} room={room} people={useForeseenPeople(room)} ledger={[]} isOver={false} isWaiting />
      <ListStatus lines={['Loading…']} isWaiting />
    </ThreadStage>
  );
}
