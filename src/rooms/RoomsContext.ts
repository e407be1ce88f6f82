import { createContext, useContext } from 'react';
import type { JoinResult, Layer, Room, RoomKind } from './room';
import type { Connection } from '@/circles/connection';

/** What the user shares in a room from the first moment. */
export type FirstLayers = Record<Extract<Layer, 'place' | 'glow' | 'activity' | 'battery'>, boolean>;

export type RoomsContextValue = {
  /** The circles: neither couple nor direct rooms. */
  rooms: Room[];
  roomsWithCouple: Room[];
  allRooms: Room[];
  connections: Connection[];
  loading: boolean;
  refresh(): Promise<void>;
  create(name: string, kind: RoomKind, layers: FirstLayers): Promise<{ id: string; code: string }>;
  join(code: string, layers: FirstLayers): Promise<JoinResult>;
  roomOf(roomId: string): Room | undefined;
  /** The signed-in user's rooms have been read, from the phone or the backend. */
  loaded: boolean;
  selected: Room | undefined;
  select(roomId: string): void;
};

export const RoomsContext = createContext<RoomsContextValue | null>(null);

export function useRooms(): RoomsContextValue {
  const rooms = useContext(RoomsContext);
  if (!rooms) throw new Error('useRooms outside RoomsProvider');
  return rooms;
}
