import { router, useFocusEffect } from 'expo-router';
import { type ReactElement, useCallback, useState } from 'react';
import { report } from '@/backend/client/report';
import { useCalls } from '@/calls/CallContext';
import type { CallPhase } from '@/calls/session/callState';
import { useTick } from '@/design/theme/useTick';
import { whileInFront } from '@/rooms/whileInFront';
import { useStore } from '@/store';
import { readSession, type WatchSession } from '@/watch/data/sessions';
import { RoomToast } from './RoomToast';

const READ_EVERY_MS = 30_000;
const FRESH_MS = 15 * 60_000;
const RUNNING: readonly CallPhase[] = ['acquiringMedia', 'joining', 'signalling', 'connecting', 'connected'];

type Around = {
  roomId: string;
  partnerUserId: string | null;
  partnerName: string;
  onWatch: () => void;
  /** The user is where the two watch. */
  watching: boolean;
};

/** The running call of the couple's room, or else what the partner watches there; null when there is neither. */
export function useRoomToast({ roomId, partnerUserId, partnerName, onWatch, watching }: Around): ReactElement | null {
  const calls = useCalls();
  const state = useStore(calls.state);
  const target = useStore(calls.target);
  const session = useWatchSession(roomId, watching);
  const now = useTick(session && session.updatedAt + FRESH_MS);

  if (state && target?.id === roomId && RUNNING.includes(state.phase)) {
    return (
      <RoomToast
        live
        text={state.phase === 'connected' ? `On a call with ${partnerName}` : `Calling ${partnerName}`}
        action="Tap to go back to the call"
        onPress={() => router.navigate(target.group ? '/call/group' : `/call/${state.kind}`)}
      />
    );
  }
  if (!session || session.paused || !partnerUserId || session.updatedBy !== partnerUserId) return null;
  if (now - session.updatedAt >= FRESH_MS) return null;
  return (
    <RoomToast
      text={`${partnerName} is watching ${session.item.title || 'something'}`}
      action="Watch together"
      onPress={onWatch}
    />
  );
}

/**
 * What the room watches, read again and again while the screen is in front. Whoever watches along knows it, and whoever
 * comes from there is told only what is true by then.
 */
function useWatchSession(roomId: string, isWatching: boolean): WatchSession | null {
  const [session, setSession] = useState<WatchSession | null>(null);
  useFocusEffect(
    useCallback(() => {
      if (isWatching) setSession(null);
      if (!roomId || isWatching) return;
      let isWanted = true;
      const read = async () => {
        try {
          const next = await readSession(roomId);
          if (isWanted) setSession(next);
        } catch (error) {
          report(error, 'couples.toast.watch');
        }
      };
      void read();
      const release = whileInFront(READ_EVERY_MS, () => void read());
      return () => {
        isWanted = false;
        release();
      };
    }, [roomId, isWatching]),
  );
  return session?.roomId === roomId ? session : null;
}
