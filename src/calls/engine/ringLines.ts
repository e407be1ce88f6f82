/*
 * Keeps one line open for each of the user's rooms and hands what arrives on it to `hear`, with
 * the room's id and name. `follow` runs once at creation and then at each change of the rooms;
 * lines of rooms that stay are left alone.
 */
import type { RingWire } from '@/backend/models/ring';
import type { LineStatus } from '@/backend/realtime/privateLine';
import type { RingLine } from '../ring/ringLine';
import type { CallWorld, Stay } from './callWorld';

/** Hears who calls in any of the user's rooms, until released. */
export function createRingLines(
  world: CallWorld,
  stay: Stay,
  hear: (roomId: string, roomName: string, message: RingWire) => void,
) {
  const lines = new Map<string, RingLine>();
  const nameOf = (roomId: string) => stay.rooms.get().find(({ id }) => id === roomId)?.name ?? '';

  function follow() {
    const ids = stay.rooms.get().map(({ id }) => id);
    for (const [id, line] of lines) {
      if (ids.includes(id)) continue;
      lines.delete(id);
      line.close();
    }
    for (const id of ids) {
      if (lines.has(id)) continue;
      lines.set(
        id,
        world.ringLine(id, stay.userId, (message) => hear(id, nameOf(id), message)),
      );
    }
  }

  const release = stay.rooms.subscribe(follow);
  follow();
  return {
    nameOf,
    has: (roomId: string): boolean => lines.has(roomId),
    status: (roomId: string): LineStatus | null => lines.get(roomId)?.status() ?? null,
    close(): void {
      // Released first, or a change of rooms could open lines again.
      release();
      for (const line of lines.values()) line.close();
      lines.clear();
    },
  };
}
