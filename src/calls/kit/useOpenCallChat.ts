import { router } from 'expo-router';
import { isRealRoom } from '@/rooms/realRoom';
import { useRoomStores } from '@/rooms/RoomsContext';

/** Answers what opens a room's chat, or nothing when the room has none. */
export function useOpenCallChat() {
  const { allRooms } = useRoomStores();
  return (roomId: string | null | undefined): (() => void) | undefined => {
    if (!isRealRoom(roomId)) return undefined;
    return () => {
      const isCouple = allRooms.get().find(({ id }) => id === roomId)?.kind === 'couple';
      if (isCouple) router.push({ pathname: '/couples', params: { place: 'chat' } });
      else router.push(`/thread/${roomId}`);
    };
  };
}
