import { useAuth } from '@/account/AuthContext';
import type { AuthStatus } from '@/account/AuthContext';
import { isRealRoom } from './realRoom';
import type { Room } from './room';
import { useRooms } from './RoomsContext';

/** Which room a screen is about: not known yet, none, this one, or one that the user isn't in. */
export type RoomScope = { phase: 'loading' | 'none' | 'missing' } | { phase: 'real'; room: Room };

type Known = {
  status: AuthStatus;
  loaded: boolean;
  failed: boolean;
  allRooms: readonly Room[];
  selected: Room | undefined;
  /** The room that the address names. Without one the selected circle counts. */
  param: string | null | undefined;
};

export function roomScope({ status, loaded, failed, allRooms, selected, param }: Known): RoomScope {
  if (status === 'loading' || status === 'profile-error') return { phase: 'loading' };
  if (status !== 'ready') return { phase: 'none' };
  if (!loaded || failed) return { phase: 'loading' };
  if (!param) return selected ? { phase: 'real', room: selected } : { phase: 'none' };
  const room = allRooms.find(({ id }) => id === param);
  return room ? { phase: 'real', room } : { phase: 'missing' };
}

/** The room that a screen is about, by the one that its address names. */
export function useRoomScope(param: string | null | undefined): RoomScope {
  const { loaded, failed, allRooms, selected } = useRooms();
  const { status } = useAuth();
  return roomScope({ status, loaded, failed, allRooms, selected, param: isRealRoom(param) ? param : null });
}
