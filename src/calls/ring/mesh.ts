import type { CallPerson } from '@/backend/models/ring';
import type { RoomKind } from '@/rooms/room';
import { peopleIn } from './ringWire';

/** How many people a call holds, the user among them. Each sends to each of the others. */
export const AUDIO_MESH_MAX = 8;
export const VIDEO_MESH_MAX = 4;

const meshMax = (video: boolean) => (video ? VIDEO_MESH_MAX : AUDIO_MESH_MAX);

/** How people come into a running call: rung into it, or with the call moving into its circle. */
export function addPlan(mode: 'direct' | 'group', roomKind: RoomKind | undefined): 'none' | 'ring' | 'upgrade' {
  if (mode === 'group') return 'ring';
  return roomKind && roomKind !== 'direct' && roomKind !== 'couple' ? 'upgrade' : 'none';
}

type Adding = {
  members: readonly (CallPerson & { isSelf: boolean })[];
  me: string;
  blocked: readonly string[];
  /** The others. Somebody with two phones is there twice. */
  onCall: readonly string[];
  video: boolean;
};

/** Whom of a room the call can still ring, and how many more it holds. */
export function addable({ members, me, blocked, onCall, video }: Adding): { people: CallPerson[]; room: number } {
  const away = [me, ...blocked, ...onCall];
  return {
    people: members
      .filter(({ userId, isSelf }) => !isSelf && !away.includes(userId))
      .map(({ userId, name }) => ({ userId, name })),
    room: Math.max(0, meshMax(video) - new Set(onCall).size - 1),
  };
}

/** Whether the others in a call, those to come and the user are not too many. */
export const fits = (onCall: number, adding: number, video: boolean): boolean => onCall + adding + 1 <= meshMax(video);

type GroupRing = { roomId: string; userId: string; mode: string; upgrade?: string; people: unknown };
type Running = {
  mode: string;
  /** Of the user and whoever rings. */
  directKey: string;
  peers: readonly string[];
  roomId: string | null;
  me: string;
};

/** Whether a circle's ring is the user's own one-to-one call, which the other one has moved into that circle. */
export function followsUpgrade(ring: GroupRing, call: Running): boolean {
  return (
    call.mode === 'direct' &&
    ring.mode === 'group' &&
    ring.upgrade === call.directKey &&
    ring.roomId === call.roomId &&
    peopleIn(ring.people).some(({ userId }) => userId === call.me) &&
    call.peers.includes(ring.userId)
  );
}

/** When both move their call at once, one of them gives way. Both phones come to the same answer. */
export const yieldsTo = (me: string, other: string): boolean => me < other;
