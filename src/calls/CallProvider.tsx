/*
 * Makes one calls object, hands it down through context, and keeps it started for as long as a
 * user is ready. Its state and its incoming ring are watched here only for being there or not,
 * which decides about the haptics of arrivals, and what it says last goes to the screen reader.
 */
import { type Href, router } from 'expo-router';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { beforeSignOut } from '@/account/farewells';
import { useArrivalHaptics } from '@/backend/push/arrivals';
import { screenReader } from '@/platform/keys/screenReader';
import { useRoomStores } from '@/rooms/RoomsContext';
import { type Store, useStore } from '@/store';
import { CallContext } from './CallContext';
import { createCalls } from './calls';

/** The call that runs or rings. Pushes in front stay silent for it. */
export function CallProvider({ children }: { children: ReactNode }) {
  const { status, session, profile } = useAuth();
  const { allRooms, loaded, failed } = useRoomStores();
  const [calls] = useState(() => createCalls());
  // Null until the account is ready, and the effect below then starts nothing. Another user ends
  // the old start before the new one.
  const userId = status === 'ready' ? (session?.user.id ?? null) : null;
  const name = useRef('');
  // Kept in a ref, so that a new display name reaches a started call object without a restart. An
  // empty name also becomes 'Someone'.
  useEffect(() => void (name.current = profile?.display_name || 'Someone'), [profile]);
  useEffect(() => {
    if (!userId) return;
    const leave = calls.start({
      userId,
      name: () => name.current,
      rooms: allRooms,
      hasRooms: () => loaded.get() && !failed.get(),
      go: (how, path) => router[how](path as Href),
    });
    const release = beforeSignOut(calls.farewell);
    return () => {
      release();
      leave();
    };
  }, [calls, userId, allRooms, loaded, failed]);
  const last = useStore(calls.last);
  useEffect(() => void (last && screenReader.announce(last.spoken)), [last]);
  const [isRunning, isRinging] = [useIsThere(calls.state), useIsThere(calls.incoming)];
  useArrivalHaptics(userId, isRunning || isRinging);
  return <CallContext value={calls}>{children}</CallContext>;
}

/** A running call changes every second, and this only with its begin and its end. */
const useIsThere = ({ subscribe, get }: Store<unknown>) => useStore({ subscribe, get: () => get() !== null });
