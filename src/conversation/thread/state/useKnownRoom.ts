import { useEffect, useState } from 'react';
import type { Room } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRooms } from '@/rooms/RoomsContext';

type Known = {
  /** Only while the user belongs to it. */
  room: Room | undefined;
  /** The room, or what it last was: the chat on the screen stays whose it is. */
  shown: Room | undefined;
  /** Why the user can't write there. */
  missing: string | null;
};

/** One of the user's rooms. One that isn't among them is looked for once more: they may have joined a moment ago. */
export function useKnownRoom(roomId: string): Known {
  const { roomOf, refresh, loaded } = useRooms();
  const room = roomOf(roomId);
  const [last, setLast] = useState(room);
  if (room && room !== last) setLast(room);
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

  const shown = room ?? last;
  if (!isMissing || !isSought) return { room, shown, missing: null };
  const isForTwo = shown !== undefined && isDirect(shown);
  return { room, shown, missing: isForTwo ? 'This chat has been deleted.' : "You're no longer in that circle." };
}
