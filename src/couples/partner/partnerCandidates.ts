import type { ToneKey } from '@/backend/models/tone';
import type { Connection } from '@/rooms/people/connection';
import type { RoomPerson } from '@/rooms/room';

/** Somebody whom the user may invite as their partner. */
export type PartnerCandidate = { userId: string; name: string; tone: ToneKey };

/** The user's connections and the people of their circles, each once, by name. */
export function partnerCandidates(
  connections: readonly Pick<Connection, 'userId' | 'name' | 'tone' | 'status'>[],
  circlePeople: readonly Pick<RoomPerson, 'userId' | 'name' | 'tone' | 'isSelf'>[],
  me: string | null,
  blocked: readonly string[],
  coupleMembers: readonly string[],
): PartnerCandidate[] {
  const taken = new Set([me, ...blocked, ...coupleMembers]);
  const found: PartnerCandidate[] = [];
  const known = connections.filter(({ status }) => status === 'accepted');
  for (const { userId, name, tone } of [...known, ...circlePeople.filter(({ isSelf }) => !isSelf)]) {
    if (taken.has(userId)) continue;
    taken.add(userId);
    found.push({ userId, name, tone });
  }
  return found.sort((a, b) => a.name.localeCompare(b.name));
}
