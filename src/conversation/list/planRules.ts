import type { CallPlan } from '@/calls/callPlan';
import { LATE_LIMIT_MS } from '@/calls/plans/planRules';
import type { Connection } from '@/rooms/people/connection';
import type { Room } from '@/rooms/room';

/** The plans come in the order of their start. One that has begun stays the next one while it can be joined. */
export const nextPlan = <Plan extends Pick<CallPlan, 'startsAt'>>(plans: readonly Plan[], now: number) =>
  plans.find(({ startsAt }) => startsAt.getTime() > now - LATE_LIMIT_MS);

type Place = Pick<Room, 'id' | 'kind' | 'name'>;

/** Whom a planned call is with: a person, or a circle. */
export function placeOf(
  roomId: string,
  rooms: readonly Place[],
  connections: readonly Pick<Connection, 'roomId' | 'name'>[],
): string {
  const room = rooms.find(({ id }) => id === roomId);
  if (!room) return 'your circle';
  if (room.kind !== 'direct') return room.name;
  return connections.find((connection) => connection.roomId === roomId)?.name ?? 'them';
}
