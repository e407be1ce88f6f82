import { counted } from '@/counted';
import type { RoomKind, RoomPerson } from '@/rooms/room';
import { isGroup, notCouple } from '@/rooms/roomKinds';

/** Whom a moment is for, as the user chose. People are named by their user ids. */
export type MomentAudience =
  | { mode: 'everyone' }
  | { mode: 'except' | 'only'; people: readonly string[] }
  | { mode: 'circle'; roomId: string };

export const EVERYONE: MomentAudience = { mode: 'everyone' };

type AudiencePerson = Pick<RoomPerson, 'memberId' | 'userId' | 'name' | 'isSelf'>;

export type AudienceRoom = { id: string; name: string; kind: RoomKind; people: readonly AudiencePerson[] };

/** One room that the moment goes to, and the memberships there that may see it. */
export type MomentTarget = { roomId: string; recipients: string[] };

type ShareCheck =
  | { ok: true; targets: MomentTarget[] }
  /** `openWho` when another choice of people would help. */
  | { ok: false; why: string; openWho?: true };

type Rooms = readonly AudienceRoom[];
type Reachable = { userId: string; name: string };

/** Where moments can go. A couple has its own places for that. */
const audienceRooms = (rooms: Rooms): AudienceRoom[] => rooms.filter(notCouple);

/** The circles that a moment can be limited to. */
export const circleChoices = (rooms: Rooms): AudienceRoom[] => rooms.filter(isGroup);

/** Everybody a moment could be shown to, by name. */
export function reachablePeople(rooms: Rooms, blocked: readonly string[]): Reachable[] {
  const found = new Map<string, Reachable>();
  for (const { userId, name, isSelf } of audienceRooms(rooms).flatMap(({ people }) => people)) {
    if (!isSelf && !blocked.includes(userId) && !found.has(userId)) found.set(userId, { userId, name });
  }
  return [...found.values()].sort((a, b) => a.name.localeCompare(b.name));
}

/** The user ids of those whom the choice means and who can be reached. */
export function wantedPeople(audience: MomentAudience, rooms: Rooms, blocked: readonly string[]): Set<string> {
  const reachable = reachablePeople(rooms, blocked).map(({ userId }) => userId);
  switch (audience.mode) {
    case 'everyone':
      return new Set(reachable);
    case 'except':
      return new Set(reachable.filter((id) => !audience.people.includes(id)));
    case 'only':
      return new Set(reachable.filter((id) => audience.people.includes(id)));
    case 'circle': {
      const circle = audienceRooms(rooms).find(({ id }) => id === audience.roomId);
      const members = new Set(circle?.people.map(({ userId }) => userId));
      return new Set(reachable.filter((id) => members.has(id)));
    }
  }
}

/** The fewest rooms in which everybody wanted finds the moment, each person once. */
function resolveAudience(audience: MomentAudience, rooms: Rooms, blocked: readonly string[]): MomentTarget[] {
  const left = wantedPeople(audience, rooms, blocked);
  const open = audienceRooms(rooms);
  if (audience.mode === 'circle') {
    const circle = open.find(({ id }) => id === audience.roomId);
    return circle && left.size > 0 ? [targetOf(circle, left)] : [];
  }
  const targets: MomentTarget[] = [];
  while (left.size > 0) {
    const best = bestRoom(open, left);
    if (!best) break;
    targets.push(targetOf(best, left));
    for (const { userId } of best.people) left.delete(userId);
  }
  return targets;
}

const reached = ({ people }: AudienceRoom, wanted: ReadonlySet<string>): number =>
  new Set(people.filter(({ userId, isSelf }) => !isSelf && wanted.has(userId)).map(({ userId }) => userId)).size;

/** The room that reaches most; of those that reach as many the first, but a group before a chat of two. */
function bestRoom(rooms: Rooms, wanted: ReadonlySet<string>): AudienceRoom | null {
  let best: AudienceRoom | null = null;
  let most = 0;
  for (const room of rooms) {
    const count = reached(room, wanted);
    const isBetter = count === most && best?.kind === 'direct' && room.kind !== 'direct';
    if (count > most || isBetter) [best, most] = [room, count];
  }
  return best;
}

function targetOf({ id, people }: AudienceRoom, wanted: ReadonlySet<string>): MomentTarget {
  const members = new Map<string, string>();
  for (const { userId, memberId, isSelf } of people) {
    if (!isSelf && wanted.has(userId) && !members.has(userId)) members.set(userId, memberId);
  }
  return { roomId: id, recipients: [...members.values()] };
}

export function audienceLabel(audience: MomentAudience, rooms: readonly { id: string; name: string }[]): string {
  switch (audience.mode) {
    case 'everyone':
      return 'Everyone';
    case 'except':
      return audience.people.length > 0 ? `Everyone except ${audience.people.length}` : 'Everyone';
    case 'only':
      return counted(audience.people.length, 'person', 'people');
    case 'circle':
      return rooms.find(({ id }) => id === audience.roomId)?.name ?? 'One circle';
  }
}

export const NOBODY = 'There is nobody to share with yet. Start a circle or a chat first.';

const REACHES_NOBODY = {
  only: 'Pick at least one person to send it to.',
  except: 'That leaves out everyone. Pick fewer people to leave out.',
  circle: 'Nobody else is in that circle yet. Choose another.',
};

type Share = {
  kind: 'text' | 'photo' | 'video';
  words: string;
  /** The chosen photo or video. */
  picked: string | null;
  audience: MomentAudience;
  rooms: Rooms;
  blocked: readonly string[];
};

/** Where the moment goes, or what keeps it from being shared. */
export function checkShare({ kind, words, picked, audience, rooms, blocked }: Share): ShareCheck {
  if (kind === 'text' && !words.trim()) return { ok: false, why: 'Write something first.' };
  if (kind !== 'text' && !picked) return { ok: false, why: `Choose a ${kind} first.` };
  const targets = resolveAudience(audience, rooms, blocked);
  if (targets.length > 0) return { ok: true, targets };
  const { mode } = audience;
  if (mode === 'everyone' || reachablePeople(rooms, blocked).length === 0) return { ok: false, why: NOBODY };
  return { ok: false, why: REACHES_NOBODY[mode], openWho: true };
}

/** What a tap on a person of the canvas changes. `included` are those who would see the moment now. */
export function togglePerson(audience: MomentAudience, userId: string, included: ReadonlySet<string>): MomentAudience {
  switch (audience.mode) {
    case 'everyone':
      return { mode: 'except', people: [userId] };
    case 'circle':
      return { mode: 'only', people: [...included].filter((id) => id !== userId) };
    default:
      return { mode: audience.mode, people: toggled(audience.people, userId) };
  }
}

export const toggled = (people: readonly string[], userId: string): string[] =>
  people.includes(userId) ? people.filter((id) => id !== userId) : [...people, userId];
