import type { Room, RoomPerson } from '@/rooms/room';
import { watchersOf } from '../beacon/movementWatches';

/** A circle that sees the user's exact place, and its people. */
export type Watched = { circle: Pick<Room, 'id' | 'name' | 'memberId'>; people: readonly RoomPerson[] };

/** Somebody who hears when the user starts or stops moving. */
export type Watcher = { userId: string; name: string; circleName: string; myMemberId: string };

export async function readWatchers(watched: readonly Watched[]): Promise<Watcher[]> {
  const found = await Promise.all(
    watched.map(async ({ circle: { name: circleName, memberId: myMemberId }, people }) => {
      const ids = await watchersOf(myMemberId);
      return ids.map((userId) => {
        const name = people.find((person) => person.userId === userId)?.name ?? 'Someone who left';
        return { userId, name, circleName, myMemberId };
      });
    }),
  );
  return found.flat();
}
