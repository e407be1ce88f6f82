/*
 * Turns the user's rooms into rooms with their people, and adds the blocked ids and a tone for
 * each person listed. Rooms are filtered first, so the tones cover just the people of the rooms
 * that remain.
 */
import type { ToneKey } from '@/backend/models/tone';
import { blockedUserIds } from '@/rooms/people/blocks';
import { peopleByRoom } from '@/rooms/members';
import type { Room } from '@/rooms/room';
import { roomsOutsideCouples } from '@/rooms/roomKinds';
import type { AudienceRoom } from './audience';

export type AudienceData = {
  rooms: AudienceRoom[];
  /** User ids. */
  blocked: string[];
  /** By user id. */
  tones: ReadonlyMap<string, ToneKey>;
};

/** Everybody the user could show a moment to, and who is blocked. */
export async function loadAudience(all: readonly Room[]): Promise<AudienceData> {
  const rooms = roomsOutsideCouples(all);
  // The two reads run side by side, and if either fails, the whole load is rejected.
  const [blocked, people] = await Promise.all([blockedUserIds(), peopleByRoom()]);
  const shown = rooms.map(({ id, name, kind }) => ({ id, name, kind, people: people.get(id) ?? [] }));
  // Somebody in two rooms comes up twice in the flattened list, and the map keeps the tone from
  // the later room.
  return {
    rooms: shown,
    blocked,
    tones: new Map(shown.flatMap((room) => room.people).map(({ userId, tone }) => [userId, tone])),
  };
}
