/*
 * Creates one set of room stores, runs it for the signed-in user and shares it through the
 * context.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { RoomsContext } from './RoomsContext';
import { createRooms } from './roomsStore';

/** The rooms of the signed-in user. */
export function RoomsProvider({ children }: { children: ReactNode }) {
  const [rooms] = useState(() => createRooms());
  const { status, session } = useAuth();
  const userId = status === 'ready' ? session?.user.id : undefined;
  // Hands back what start returns as the cleanup, so one user's run ends before the next begins.
  useEffect(() => (userId ? rooms.start(userId) : undefined), [rooms, userId]);
  return <RoomsContext value={rooms}>{children}</RoomsContext>;
}
