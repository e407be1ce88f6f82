import type { ReactNode } from 'react';
import { RoomsContext, type RoomsContextValue } from './RoomsContext';

const refuse = () => Promise.reject(new Error('Rooms can not be made or joined in the app yet.'));

const NO_ROOMS: RoomsContextValue = {
  rooms: [],
  roomsWithCouple: [],
  allRooms: [],
  connections: [],
  loading: false,
  refresh: async () => {},
  create: refuse,
  join: refuse,
  roomOf: () => undefined,
  loaded: true,
  selected: undefined,
  select: () => {},
};

/** The rooms of the signed-in user. It holds none until the app has screens for them. */
export function RoomsProvider({ children }: { children: ReactNode }) {
  return <RoomsContext value={NO_ROOMS}>{children}</RoomsContext>;
}
