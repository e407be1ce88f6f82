import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import { readCoupleAccent } from '@/couples/data/accent';
import { useTheme } from '@/design/theme/ThemeContext';
import type { AccentKey } from '@/design/tokens/accents';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';

/** The colour of a couple's calls: the one of their room, until it is known the user's own for couples. Others have none. */
export function useAuraAccent(roomId: string | null | undefined): AccentKey | null {
  const { couplesAccent } = useTheme();
  const rooms = useStore(useRoomStores().allRooms);
  const isCouple = rooms.some(({ id, kind }) => id === roomId && kind === 'couple');
  const [read, setRead] = useState<{ roomId: string; accent: AccentKey | null } | null>(null);
  useEffect(() => {
    if (!roomId || !isCouple) return;
    let isShown = true;
    readCoupleAccent(roomId)
      .then((accent) => isShown && setRead({ roomId, accent }))
      .catch(reported('call.aura.accent'));
    return () => void (isShown = false);
  }, [roomId, isCouple]);
  if (!isCouple) return null;
  return (read?.roomId === roomId && read?.accent) || couplesAccent;
}
