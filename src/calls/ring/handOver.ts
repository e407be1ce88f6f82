import { fieldsOf, idOf, textOf } from '@/backend/models/fields';
import { isPushRingId } from '@/backend/push/ringPush';
import type { NativeRing } from '@/platform/sound/callWindow';
import type { IncomingCall } from '../CallContext';
import type { RingIntent } from '../ringIntent';

/*
 * A ring reaches the phone by the room's ring line, as a push and on the phone's own ring screen, in any order. These
 * rules keep the three to one ring.
 */

/** A ring that a push has called off. */
type CancelledRing = {
  roomId: string;
  ringId: string;
  from: string;
  /** Somebody has answered, perhaps another phone of the user; or the caller has given up. */
  why: 'answered' | 'gone';
};

export function cancelFromPush(data: unknown, me: string | null): CancelledRing | null {
  const push = fieldsOf(data);
  const [roomId, ringId] = [idOf(push.roomId), textOf(push.ringId, 64)];
  const from = idOf(textOf(push.from, 200) ?? push.sender);
  if (!me || push.kind !== 'call-cancel' || !roomId || !ringId || !from || from === me) return null;
  return { roomId, ringId, from, why: push.why === 'answered' ? 'answered' : 'gone' };
}

type Ringing = Pick<IncomingCall, 'ringId' | 'userId' | 'callKey'>;

/** Ends the live ring silently or as missed, or only keeps that ring from coming back. */
export function cancelAction({ ringId, from, why }: CancelledRing, live: Ringing | null): 'stop' | 'miss' | 'finish' {
  if (live?.ringId !== ringId || live.userId !== from) return 'finish';
  return why === 'answered' ? 'stop' : 'miss';
}

type SentRing = {
  to: readonly string[];
  pushed: 'pending' | 'sent' | 'none';
  /** Who has accepted or declined. */
  settled: ReadonlySet<string>;
};

/** Whose phones may ring on because of a push. */
export const cancelTargets = ({ to, pushed, settled }: SentRing): string[] =>
  pushed === 'none' ? [] : to.filter((userId) => !settled.has(userId));

const isSameCall = (live: Ringing | null, ring: Ringing): live is Ringing =>
  live?.userId === ring.userId && live.callKey === ring.callKey;

/** Whether what the user did on the phone's own ring screen answers the call, or only shows it. */
export const intentStep = (action: RingIntent['action'], live: Ringing | null, ring: Ringing): 'answer' | 'show' =>
  action === 'answer' && isSameCall(live, ring) ? 'answer' : 'show';

/** Whether somebody who still rings has hung up and calls anew. A push doesn't know the ring's own id. */
export const supersedes = (live: Ringing | null, ring: Ringing): boolean =>
  isSameCall(live, ring) && live.ringId !== ring.ringId && ![live, ring].some(({ ringId }) => isPushRingId(ringId));

/** Where an answer leads. */
export function afterAnswer(
  result: 'connected' | 'failed',
  { mode, kind, roomId }: Pick<IncomingCall, 'mode' | 'kind' | 'roomId'>,
) {
  if (result !== 'connected') return `/thread/${roomId}` as const;
  return `/call/${mode === 'group' ? 'group' : kind}` as const;
}

/** What the phone's own ring screen is told of a ring. */
export function nativeRingOf({ roomId, callKey, mode, kind, userId, ringId, name }: IncomingCall): NativeRing {
  return {
    kind: 'call',
    roomId,
    callKey,
    mode,
    media: kind,
    from: userId,
    ...(!isPushRingId(ringId) && { ringId }),
    ...(name && { who: name }),
  };
}
