import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { onBackOnline } from '@/backend/client/online';
import { roomPeople } from '@/rooms/members';
import { onBeaconChange } from '@/rooms/sharing';
import { whileInFront } from '@/rooms/whileInFront';
import { useStore } from '@/store';
import { createArrivals } from './arrivals';

const REFRESH_MS = 8000;

/** A room's people and who of them has just come, kept fresh while the screen has focus. */
export function useArrivals(roomId: string) {
  const me = useAuth().session?.user.id;
  const [arrivals] = useState(() => createArrivals(() => roomPeople(roomId)));
  useFocusEffect(
    useCallback(() => {
      const again = () => void arrivals.load();
      again();
      const releases = [whileInFront(REFRESH_MS, again), onBackOnline(again)];
      if (me !== undefined) releases.push(onBeaconChange(roomId, me, again));
      return () => {
        releases.forEach((release) => release());
        arrivals.drop();
      };
    }, [arrivals, roomId, me]),
  );
  return { ...useStore(arrivals.state), load: arrivals.load };
}
