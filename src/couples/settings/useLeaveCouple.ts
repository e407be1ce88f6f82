import { purgeMyCircleMedia } from '@/backend/media/purges';
import { forgetPartner } from '../room/lastPartner';
import { leaveRoom } from '@/rooms/roomsData';
import { useRooms } from '@/rooms/RoomsContext';
import { FLOWS } from '@/ui/flows/flows';
import { useFinishFlow } from '@/ui/flows/useFinishFlow';

export const STILL_OPEN = "We couldn't close the room. It's still open. Try again.";

/** Closes the couple's room for both, the user's own files first, and leads out of it. Fails when the room stays. */
export function useLeaveCouple(roomId: string): () => Promise<void> {
  const { refresh } = useRooms();
  const finish = useFinishFlow();
  return async () => {
    await purgeMyCircleMedia(roomId);
    await forgetPartner(); // first, or the couple's home would tell the user
    await leaveRoom(roomId);
    await refresh();
    finish('/you', FLOWS.couples);
  };
}
