import { fieldsOf, textOf, UUID } from '@/backend/models/fields';
import type { RingWire } from '@/backend/models/ring';
import type { LineStatus } from '@/backend/realtime/privateLine';
import type { NativeRing } from '@/platform/sound/callWindow';

/** A call's key names whom it is between, so every phone comes to the same one. */
export const directKey = (one: string, other: string) => `dm:${one < other ? `${one}:${other}` : `${other}:${one}`}`;
export const groupKey = (roomId: string) => `group:${roomId}`;

/** A call as one phone sees it: who calls, and which call it is. */
export const callIdentity = (userId: string, callKey: string) => `${userId}|${callKey}`;

export const PUSH_RING_PREFIX = 'push:';

/** Whether a ring got its id from a push that named none. The room's own ring line knows it by another. */
export const isPushRingId = (ringId: string) => ringId.startsWith(PUSH_RING_PREFIX);

/** How long a push waits for the room's ring line before it rings by itself. */
export const PUSH_GRACE_MS = 3_000;

const LONGEST_ID = 200;

type Ring = Extract<RingWire, { kind: 'ring' }>;

/**
 * The ring that a call push stands for, as the room's ring line would have carried it. Null for any other push, and for
 * one whose call key isn't that of the caller and this user, or of the room.
 */
export function ringFromPush(data: unknown, me: string | null): { roomId: string; wire: Ring } | null {
  const push = fieldsOf(data);
  const roomId = textOf(push.roomId, LONGEST_ID);
  const userId = textOf(push.from, LONGEST_ID) ?? textOf(push.sender, LONGEST_ID);
  const { mode } = push;
  if (!me || push.kind !== 'call' || (mode !== 'direct' && mode !== 'group')) return null;
  if (!roomId || !UUID.test(roomId) || !userId || !UUID.test(userId) || userId === me) return null;
  const callKey = mode === 'direct' ? directKey(me, userId) : groupKey(roomId);
  if (push.callKey !== callKey) return null;

  const ringId = textOf(push.ringId, LONGEST_ID);
  return {
    roomId,
    wire: {
      kind: 'ring',
      ringId: ringId && !isPushRingId(ringId) ? ringId : `${PUSH_RING_PREFIX}${userId}:${callKey}`,
      userId,
      name: textOf(push.who, 80) ?? textOf(push.title, 80) ?? 'Someone',
      callKind: push.media === 'video' ? 'video' : 'audio',
      mode,
      to: [me],
      callKey,
      people: [],
    },
  };
}

type Route = {
  kind: 'ring' | 'cancel' | null;
  /** The app is in front, or its call screen is. */
  active: boolean;
  finished: boolean;
};

/** Where a call push goes: to the app, or to the phone's own ring screen. */
export function pushRoute({ kind, active, finished }: Route): 'drop' | 'cancel' | 'app' | 'native-ring' {
  if (kind === null) return 'drop';
  if (kind === 'cancel') return 'cancel';
  if (active) return 'app';
  return finished ? 'drop' : 'native-ring';
}

type InApp = {
  finished: boolean;
  /** The app already rings for this call. */
  ringingThis: boolean;
  /** The room's ring line, on which the same ring should arrive. */
  lineStatus: LineStatus | null;
};

/** Whether the app rings for a push now, after `PUSH_GRACE_MS`, or not at all. */
export function pushRingAction({ finished, ringingThis, lineStatus }: InApp): 'drop' | 'wait' | 'now' {
  if (finished || ringingThis) return 'drop';
  return lineStatus === 'joined' ? 'wait' : 'now';
}

export function pushColour(data: unknown): string | null {
  const { colour } = fieldsOf(data);
  return typeof colour === 'string' && /^#[\da-f]{6}$/i.test(colour) ? colour : null;
}

const nativeFields = [
  'kind',
  'roomId',
  'callKey',
  'mode',
  'media',
  'from',
  'ringId',
  'who',
  'line',
  'photo',
  'why',
] as const;

/** What the phone's own ring screen is told of a call push. */
export function nativeRingData(data: unknown): NativeRing {
  const push = fieldsOf(data);
  const ring: NativeRing = {};
  for (const field of nativeFields) {
    const value = field === 'from' && (typeof push.from !== 'string' || !push.from) ? push.sender : push[field];
    const text = textOf(value, 2048);
    if (text) ring[field] = text;
  }
  const colour = pushColour(data);
  return colour ? { ...ring, colour } : ring;
}

type Outcome = { declined?: boolean; answered?: boolean; ended?: boolean };

/** What a ring's outcome means for the caller. In a room's call one answer never speaks for the others. */
export function outcomeAction(
  outcome: Outcome | null | undefined,
  mode: 'direct' | 'group',
): 'declined' | 'answered' | 'over' | 'keep' {
  if (mode === 'direct' && outcome?.declined) return 'declined';
  if (outcome?.answered) return 'answered';
  return mode === 'direct' && outcome?.ended ? 'over' : 'keep';
}
