import { timeOf } from '@/backend/models/time';
import type { ToneKey } from '@/backend/models/tone';
import type { Room, RoomPerson } from '@/rooms/room';
import { isCouple } from '@/rooms/roomKinds';
import type { Spark } from '../spark';

type BoardItem = { id: string; createdAt: string; seen: boolean };

/** Somebody with everything that they show now, the oldest first. */
export type MomentAuthor = { userId: string; name: string; tone: ToneKey; items: BoardItem[]; allSeen: boolean };

/** Who shows something, those with something unseen first. */
export type MomentBoard = { mine: BoardItem[]; others: MomentAuthor[] };

type People = readonly RoomPerson[];

const byAge = (a: { createdAt: string }, b: { createdAt: string }) => a.createdAt.localeCompare(b.createdAt);

export function buildBoard(moments: readonly Spark[], people: People, seen: ReadonlySet<string>): MomentBoard {
  const members = new Map(people.map((person) => [person.memberId, person]));
  const mine: BoardItem[] = [];
  const others = new Map<string, MomentAuthor>();
  for (const { id, createdAt, authorMember } of moments) {
    const person = members.get(authorMember);
    if (!person) continue;
    if (person.isSelf) {
      mine.push({ id, createdAt, seen: true });
      continue;
    }
    const { userId, name, tone } = person;
    const author = others.get(userId) ?? { userId, name, tone, items: [], allSeen: true };
    author.items.push({ id, createdAt, seen: seen.has(id) });
    others.set(userId, author);
  }
  const authors = [...others.values()].map((author) => ({
    ...author,
    items: author.items.sort(byAge),
    allSeen: author.items.every((item) => item.seen),
  }));
  return { mine: mine.sort(byAge), others: authors.sort(unseenFirst) };
}

const newest = ({ items }: MomentAuthor): string => items.at(-1)?.createdAt ?? '';

const unseenFirst = (a: MomentAuthor, b: MomentAuthor): number =>
  Number(a.allSeen) - Number(b.allSeen) || newest(b).localeCompare(newest(a));

/** The board of the people of one room, wherever they have shown something. None for a couple, and when it is empty. */
export function homeBoard(
  room: Pick<Room, 'kind'> | null,
  moments: readonly Spark[],
  people: People,
  roomPeople: People,
  seen: ReadonlySet<string>,
): MomentBoard | null {
  if (!room || isCouple(room)) return null;
  const users = new Map(people.map(({ memberId, userId }) => [memberId, userId]));
  const inRoom = new Set<string | undefined>(roomPeople.map(({ userId }) => userId));
  const theirs = moments.filter(({ authorMember }) => inRoom.has(users.get(authorMember)));
  const board = buildBoard(theirs, people, seen);
  return board.mine.length > 0 || board.others.length > 0 ? board : null;
}

/** What a tap on somebody opens: the first that is new, or else the first. */
export const openingMoment = ({ items }: MomentAuthor): string =>
  (items.find(({ seen }) => !seen) ?? items[0])?.id ?? '';

/** Everything that the author of a moment shows, the oldest first; nothing when the moment isn't there. */
export function viewerOrder(moments: readonly Spark[], people: People, id: string): Spark[] {
  const opened = moments.find((moment) => moment.id === id);
  if (!opened) return [];
  const author = people.find(({ memberId }) => memberId === opened.authorMember);
  const members = author && people.filter(({ userId }) => userId === author.userId).map(({ memberId }) => memberId);
  const theirs = new Set(members ?? [opened.authorMember]);
  return moments.filter(({ authorMember }) => theirs.has(authorMember)).sort(byAge);
}

export function stepViewer(index: number, count: number, to: 'previous' | 'next'): number | 'close' {
  if (to === 'previous') return Math.max(0, index - 1);
  return index + 1 < count ? index + 1 : 'close';
}

/** One dash of a circle's line, as its drawing takes it. */
type RingSegment = { length: number; rest: number; offset: number };

/** Cuts a ring into equal segments, clockwise, with half a gap on each side. Gaps give way before segments do. */
export function ringSegments(count: number, radius: number, gap: number): RingSegment[] {
  if (count < 1) return [];
  const round = 2 * Math.PI * radius;
  const between = count > 1 ? Math.min(gap, round / count / 2) : 0;
  const length = round / count - between;
  return Array.from({ length: count }, (_, index) => ({
    length,
    rest: round - length,
    offset: -(index * round) / count - between / 2,
  }));
}

/** When in a video its picture is taken, in seconds. */
export const coverTime = (durationMs: number | null): number =>
  durationMs && durationMs > 0 ? Math.min(0.5, durationMs / 2_000) : 0.5;

const HOUR = 3_600_000;

export function ageLabel(createdAt: string, now: number): string {
  const minutes = Math.floor((now - timeOf(createdAt)) / 60_000);
  if (!(minutes >= 1)) return 'now';
  return minutes < 60 ? `${minutes}m ago` : `${Math.floor(minutes / 60)}h ago`;
}

export function leftLabel(expiresAt: string, now: number): string {
  const hours = Math.ceil((timeOf(expiresAt) - now) / HOUR);
  return hours > 1 ? `${hours}h left` : 'less than an hour left';
}
