/*
 * Looks at the route one below the call's screen to decide between going back and replacing the
 * screen, so that the same chat doesn't end up in the stack twice.
 */
import { router, useNavigation } from 'expo-router';
import { isRealRoom } from '@/rooms/realRoom';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useGoTo } from '@/ui/flows/useGoTo';

/** Leads from a call's screen to the chat of its room. Where that lies right below, it only goes back. */
export function useExitToRoom(): (roomId: string | null | undefined) => void {
  const navigation = useNavigation();
  const goTo = useGoTo();
  const { allRooms } = useRoomStores();
  return (roomId) => {
    const canGoBack = navigation.canGoBack();
    if (!isRealRoom(roomId)) return canGoBack ? navigation.goBack() : router.replace('/sky');
    const isCouple = allRooms.get().find(({ id }) => id === roomId)?.kind === 'couple';
    const state = navigation.getState();
    // On the lowest screen this reads index -1, which gives undefined, so nothing counts as below.
    const below = state?.routes[state.index - 1];
    // `Object` turns missing params into an empty object, so reading `id` can't throw.
    const isBelow =
      (below?.name === 'thread/[id]' && Object(below.params).id === roomId) ||
      (isCouple && below?.name.startsWith('couples'));
    if (canGoBack && isBelow) return navigation.goBack();
    goTo(isCouple ? { pathname: '/couples', params: { place: 'chat' } } : `/thread/${roomId}`, 'replace');
  };
}
