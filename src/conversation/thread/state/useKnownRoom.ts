import { useEffect, useState } from 'react';
import type { Room } from '@/rooms/room';
import { useRooms } from '@/rooms/RoomsContext';

/**
 * The room if the user belongs to it. One that isn't among theirs is looked for once more: they may have joined a moment
 * ago. `missing` then says why it can't be written to.
 */
export function useKnownRoom(roomId: string): { room: Room | undefined; missing: string | null } {
  const { roomOf, refresh, loaded, failed } = useRooms();
  const room = roomOf(roomId);
  const isMissing = loaded && !room;
  const [isSought, setSought] = useState(false);

  useEffect(() => {
    if (!isMissing) return;
    let isCurrent = true;
    void refresh().finally(() => isCurrent && setSought(true));
    return () => {
      isCurrent = false;
      setSought(false);
    };
  }, [isMissing, refresh]);

  if (!isMissing || !isSought) return { room, missing: null };
  return { room, missing: failed ? "We couldn't load this chat. Try again." : "You're no longer in that circle." };
}
