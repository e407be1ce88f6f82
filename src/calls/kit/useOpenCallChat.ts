import { router } from 'expo-router';
import { isRealRoom } from '@/rooms/realRoom';
import { useRoomStores } from '@/rooms/RoomsContext';
import type { Screen } from '@/ui/flows/takeAway';
import { useReopen } from '../screens/useReopen';

/** Answers what opens a room's chat, or nothing when the room has none. */
export function useOpenCallChat() {
  const { allRooms } = useRoomStores();
  const reopen = useReopen();
  return (roomId: string | null | undefined): (() => void) | undefined => {
    if (!isRealRoom(roomId)) return undefined;
    return () => {
      const isCouple = allRooms.get().find(({ id }) => id === roomId)?.kind === 'couple';
      const [name, param, value] = isCouple ? ['couples', 'place', 'chat'] : ['thread/[id]', 'id', roomId];
      // the lowest screen stays, for going back from the call
      const isChat = (screen: Screen, index: number) =>
        index > 0 && screen.name === name && Object(screen.params)[param] === value;
      reopen(isChat, () =>
        isCouple ? router.push({ pathname: '/couples', params: { place: 'chat' } }) : router.push(`/thread/${roomId}`),
      );
    };
  };
}
