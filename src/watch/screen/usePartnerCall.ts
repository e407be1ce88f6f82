import { useEffect } from 'react';
import { type Calls, useCalls } from '@/calls/CallContext';
import type { CallState } from '@/calls/session/callState';
import type { Stream } from '@/platform/sound/webrtc.types';
import { useStore } from '@/store';
import { useWatching } from './WatchContext';

/** Reads one thing of the running call, so that its clock draws nothing anew. */
function useOfCall<T>(calls: Calls, read: (state: CallState) => T): T | null {
  const get = () => {
    const state = calls.state.get();
    return state && read(state);
  };
  return useStore({ subscribe: calls.state.subscribe, get });
}

/** A call with the other one of a room for two, while there is one. */
export function usePartnerCall() {
  const { room, me, circle } = useWatching();
  const calls = useCalls();
  const members = useStore(room.members);
  const target = useStore(calls.target);
  const phase = useOfCall(calls, (state) => state.phase);
  const isMuted = useOfCall(calls, (state) => state.muted);
  const partner = members.find(({ userId }) => userId !== me)?.userId;
  const picture = useOfCall(calls, ({ peers }) => pictureOf(peers.find(({ userId }) => userId === partner)));
  const isTheirs = circle === null && partner !== undefined && target?.toUser === partner;
  if (phase === null || !isTheirs) return null;
  return {
    isConnected: phase === 'connected',
    isMuted: isMuted === true,
    /** The partner's camera. */
    picture,
    hangUp: () => calls.end('hung-up'),
    setMuted: calls.setMuted,
  };
}

function pictureOf(peer: CallState['peers'][number] | undefined): Stream | null {
  return peer?.cameraOn && peer.stream && peer.stream.getVideoTracks().length > 0 ? peer.stream : null;
}

/** Nobody holds the phone at their ear while they watch. */
export function useSpeakerForCalls() {
  const calls = useCalls();
  const isConnected = useOfCall(calls, ({ phase }) => phase === 'connected');
  useEffect(() => {
    if (isConnected) calls.setSpeaker(true);
  }, [calls, isConnected]);
}
