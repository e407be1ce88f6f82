import { type ReactNode, useState } from 'react';
import { RoomsContext } from './RoomsContext';
import { createRooms } from './roomsStore';

/** The rooms of the signed-in user. */
export function RoomsProvider({ children }: { children: ReactNode }) {
  const [rooms] = useState(createRooms);
  return <RoomsContext value={rooms}>{children}</RoomsContext>;
}
