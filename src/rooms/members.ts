import { allRows } from '@/backend/client/allRows';
import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { type RoomMember, type RoomPerson, toRoomMember, toRoomPerson } from './room';
import { wakeInvited } from '@/backend/push/wake';

/** A room's people, in the order in which they joined. */
export async function roomPeople(roomId: string): Promise<RoomPerson[]> {
  return (await ask(supabase.rpc('constellation_people', { p_constellation: roomId }))).map(toRoomPerson);
}

const PERSON = 'id, constellation_id, user_id, role, profiles!memberships_user_id_fkey(display_name, hex_tone)';

/** The same people for all of the user's rooms at once, by the ids of the rooms. */
export async function peopleByRoom(): Promise<ReadonlyMap<string, RoomPerson[]>> {
  const me = await currentUserId();
  const rows = await allRows((from, to) =>
    supabase.from('memberships').select(PERSON).order('joined_at').order('id').range(from, to),
  );
  const people = new Map<string, RoomPerson[]>();
  for (const { id: member_id, constellation_id: room, profiles, ...row } of rows) {
    const person = toRoomPerson({ ...row, ...profiles, member_id, is_self: row.user_id === me });
    people.set(room, [...(people.get(room) ?? []), person]);
  }
  return people;
}

/** The same people, with who decides in the room. */
export async function roomMembers(roomId: string): Promise<RoomMember[]> {
  return (await ask(supabase.rpc('constellation_members', { p_constellation: roomId }))).map(toRoomMember);
}

/** Invites somebody to a room. Who has asked to join is let in at once, and then it answers false. */
export async function addMember(roomId: string, userId: string): Promise<boolean> {
  const invitationId = await ask(supabase.rpc('add_member', { p_constellation: roomId, p_user: userId }));
  if (invitationId) void wakeInvited(invitationId);
  return Boolean(invitationId);
}

export async function removeMember(memberId: string): Promise<void> {
  await ask(supabase.rpc('remove_member', { p_member: memberId }));
}

export async function setAdmin(memberId: string, admin: boolean): Promise<void> {
  await ask(supabase.rpc('set_admin', { p_member: memberId, p_admin: admin }));
}
