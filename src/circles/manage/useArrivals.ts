import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { roomPeople } from '@/rooms/members';
import { onBeaconChange } from '@/rooms/sharing';
import { useStore } from '@/store';
import { createArrivals } from './arrivals';

/** A room's people and who of them has just come, kept fresh while the screen has focus. */
export function useArrivals(roomId: string) {
  const me = useAuth().session?.user.id;
  const [arrivals] = useState(() => createArrivals(() => roomPeople(roomId)));
  useFocusEffect(arrivals.start);
  useFocusEffect(
    useCallback(
      () => (me === undefined ? undefined : onBeaconChange(roomId, me, () => void arrivals.load())),
      [arrivals, roomId, me],
    ),
  );
  return { ...useStore(arrivals.state), load: arrivals.load };
}
