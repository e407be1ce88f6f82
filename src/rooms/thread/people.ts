import { listOf } from '@/backend/models/fields';
import { type RoomPerson, toRoomPerson } from '../room';

/** A room's people as the phone has kept them, perhaps by another version of the app. */
export function keptPeople(list: unknown): RoomPerson[] {
  const people = listOf(list).map((entry) => {
    const person: { readonly [Field in keyof RoomPerson]?: unknown } = Object(entry);
    return toRoomPerson({
      member_id: person.memberId,
      user_id: person.userId,
      display_name: person.name,
      hex_tone: person.tone,
      role: person.role,
      is_self: person.isSelf,
    });
  });
  return people.filter(({ memberId }) => memberId);
}
