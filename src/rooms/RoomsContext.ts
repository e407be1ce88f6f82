import { createContext, useContext } from 'react';
import type { Connection } from './people/connection';
import { type Store, useStore } from '@/store';
import type { JoinConsent } from './joinCodes';
import type { JoinResult, Room, RoomKind } from './room';
import { groupsOutsideCouples, isDirect } from './roomKinds';

type RoomActions = {
  refresh(): Promise<void>;
  create(name: string, kind: RoomKind, layers: JoinConsent, id?: string): Promise<{ id: string; code: string }>;
  join(code: string, layers: JoinConsent): Promise<JoinResult>;
  select(roomId: string): void;
};

/** The signed-in user's rooms and connections: each part in a store of its own, and what can be done with them. */
export type Rooms = RoomActions & {
  readonly allRooms: Store<Room[]>;
  readonly connections: Store<Connection[]>;
  readonly loading: Store<boolean>;
  readonly loaded: Store<boolean>;
  readonly failed: Store<boolean>;
  readonly selectedId: Store<string | null>;
};

type RoomsContextValue = RoomActions & {
  /** The circles: neither couple nor direct rooms. */
  rooms: Room[];
  roomsWithCouple: Room[];
  allRooms: Room[];
  connections: Connection[];
  loading: boolean;
  roomOf(roomId: string): Room | undefined;
  /** The signed-in user's rooms have been read, from the phone or the backend, or a try has failed. */
  loaded: boolean;
  /** They never have, and the last try failed: there is nothing to show, but they may have rooms. */
  failed: boolean;
  selected: Room | undefined;
};

export const RoomsContext = createContext<Rooms | null>(null);

/** For a component that needs one part of it, or only acts. */
export function useRoomStores(): Rooms {
  const rooms = useContext(RoomsContext);
  if (!rooms) throw new Error('useRooms outside RoomsProvider');
  return rooms;
}

/** All of it at once. Whoever asks for it draws anew with each change. */
export function useRooms(): RoomsContextValue {
  const stores = useRoomStores();
  const allRooms = useStore(stores.allRooms);
  const selectedId = useStore(stores.selectedId);
  const rooms = groupsOutsideCouples(allRooms);
  return {
    ...stores,
    allRooms,
    rooms,
    roomsWithCouple: allRooms.filter((room) => !isDirect(room)),
    connections: useStore(stores.connections),
    loading: useStore(stores.loading),
    loaded: useStore(stores.loaded),
    failed: useStore(stores.failed),
    roomOf: (roomId) => allRooms.find(({ id }) => id === roomId),
    selected: rooms.find(({ id }) => id === selectedId) ?? rooms[0],
  };
}
