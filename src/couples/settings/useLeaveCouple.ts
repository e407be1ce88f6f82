import { reported } from '@/backend/client/report';
import { purgeMyCircleMedia } from '@/backend/media/purges';
import { leaveRoom } from '@/rooms/roomsData';
import { useRoomStores } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';
import { notePartner, takePartner } from '../room/lastPartner';

export const STILL_OPEN = "We couldn't close the room. It's still open. Try again.";

/** Closes the couple's room for both and leads out of it. Fails when the room stays, and then all in it stays too. */
export function useLeaveCouple(roomId: string): () => Promise<void> {
  const { allRooms, refresh } = useRoomStores();
  const finish = useFinishFlow();
  return async () => {
    const partner = await takePartner(); // first, or the couple's home would tell the user
    try {
      await leaveRoom(roomId);
    } catch (error) {
      await refresh(); // it can have been closed although no answer came
      if (allRooms.get().some(({ id }) => id === roomId)) {
        if (partner !== null) notePartner(partner);
        throw error;
      }
    }
    void purgeMyCircleMedia(roomId).catch(reported('couples.leave.files'));
    await refresh();
    finish('/you', FLOWS.couples);
  };
}
