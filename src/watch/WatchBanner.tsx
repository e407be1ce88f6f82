import { useAuth } from '@/account/AuthContext';
import { isCouple } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { useLoaded } from '@/ui/parts/useLoaded';

const load = async () => ({ default: (await import('./banner/Banner')).Banner });

/** Tells the user, wherever they are in the app, that their partner has started something in their room for two. */
export function WatchBanner() {
  const me = useAuth().session?.user.id;
  const { allRooms } = useRoomStores();
  const roomId = useStore({ subscribe: allRooms.subscribe, get: () => allRooms.get().find(isCouple)?.id });
  return useLoaded(load, Boolean(me && roomId), { key: `${roomId} ${me}`, roomId: roomId ?? '', me: me ?? '' });
}
