import type { RoomMember } from '@/rooms/room';
import type { CallTarget } from './callTarget';

/** A call, or an evening of watching, that was agreed on beforehand. */
export type CallPlan = {
  id: string;
  roomId: string;
  createdBy: string;
  startsAt: Date;
  kind: 'audio' | 'video' | 'watch';
  ringEveryone: boolean;
  weekly: boolean;
  /** Everybody when empty. */
  invitees: string[];
  videoId: string | null;
  lastRungAt: Date | null;
  status: 'proposed' | 'accepted' | 'declined' | 'expired' | 'cancelled' | 'ended';
  turnOf: string | null;
  proposedBy: string | null;
  cardMessageId: string | null;
};

type PlanRoom = { id: string; name: string; kind: string };

/** Whom a planned call is with; null when the room has nobody else. */
export function planTarget(plan: CallPlan, room: PlanRoom, members: readonly RoomMember[]): CallTarget | null {
  const others = members.filter(({ isSelf }) => !isSelf);
  if (room.kind === 'direct' || room.kind === 'couple') {
    const [other] = others;
    return other ? { id: room.id, name: other.name, toUser: other.userId } : null;
  }
  const wanted = others.filter(
    ({ userId }) => plan.invitees.length === 0 || plan.invitees.includes(userId) || userId === plan.createdBy,
  );
  const people = wanted.map(({ userId, name }) => ({ userId, name }));
  return { id: room.id, name: room.name, group: true, people };
}
