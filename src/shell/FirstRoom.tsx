import { useEffect } from 'react';
import { useJourney } from '@/account/JourneyContext';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';

/**
 * Whoever has come into a first room, by whatever way, has got as far as the permissions. The next start asks for them: nobody
 * is pulled out of a chat.
 */
export function FirstRoom() {
  const { journey, advance } = useJourney();
  const isIn = useStore(useRoomStores().allRooms).length > 0;
  const isNext = isIn && journey.kind === 'onboarding' && journey.step === 'circle';
  useEffect(() => {
    if (isNext) advance('circle-chosen');
  }, [isNext]);
  return null;
}
