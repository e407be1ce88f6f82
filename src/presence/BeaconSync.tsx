import { useEffect } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { stopBeaconTask } from './beacon/beaconTask';
import { keepBeacon } from './beacon/keepBeacon';
import { forgetBeacon, notePause } from './beacon/lastBeacon';
import { useLightTime } from './beacon/useLightTime';
import { useLight } from './LightContext';

/** Tells the user's rooms where this phone is and how full its battery, unless the user has paused sharing. */
export function BeaconSync() {
  const { status, session } = useAuth();
  const userId = session?.user.id;
  const rooms = useRoomStores();
  const hasRooms = useStore(rooms.allRooms).length > 0;
  const isLoaded = useStore(rooms.loaded);
  const hasFailed = useStore(rooms.failed);
  const darkUntil = useLight().darkUntil?.getTime() ?? null;
  const isDark = useLightTime(darkUntil) < (darkUntil ?? 0);

  // What ran before goes on until it is known who is here, and with whom: they may close the app before that.
  const isOpen = status === 'ready' ? !isLoaded || hasFailed : status === 'loading' || status === 'profile-error';
  const isWanted = status === 'ready' && hasRooms && !isDark;
  useEffect(() => {
    if (isOpen) return;
    if (isWanted) return keepBeacon(rooms.allRooms);
    void stopBeaconTask();
  }, [isOpen, isWanted, userId, rooms]);

  useEffect(() => {
    if (isDark && darkUntil !== null) void notePause(new Date(darkUntil));
  }, [isDark, darkUntil]);

  // Also when the session ended while the app was closed.
  const isNobody = status === 'signed-out';
  useEffect(() => {
    if (userId) return () => void forgetBeacon();
    if (isNobody) void forgetBeacon();
  }, [userId, isNobody]);
  return null;
}
