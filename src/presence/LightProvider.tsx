/*
 * Creates one light store, runs it while a signed-in user is ready, and hands its actions and
 * current pause to everything below through the context.
 */
import { type ReactNode, useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { createLight } from './beacon/light';
import { lightCalls } from './beacon/lightCalls';
import { LightContext } from './LightContext';

/** Whether the signed-in user has gone dark, what changes how others see them, and the time by the backend's clock. */
export function LightProvider({ children }: { children: ReactNode }) {
  const { allRooms, loaded, failed } = useRoomStores();
  // The rooms are read when the store asks, not now; null tells it that they are not known, unlike
  // an empty list.
  const [light] = useState(() =>
    createLight(lightCalls, () => (loaded.get() && !failed.get() ? allRooms.get() : null)),
  );
  const { status, session } = useAuth();
  const userId = status === 'ready' ? session?.user.id : undefined;
  // What `start` returns is the cleanup, so a change of user ends the old run before the next
  // begins.
  useEffect(() => (userId ? light.start() : undefined), [light, userId]);
  const pause = useStore(light.pause);
  const isDark = () => pause.darkUntil !== null && pause.darkUntil > light.actions.now();
  return <LightContext value={{ ...light.actions, ...pause, real: Boolean(userId), isDark }}>{children}</LightContext>;
}
