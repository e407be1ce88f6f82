import type { GameKind } from '@/backend/models/game';
import { joinNames } from '@/joinNames';

/** How one person has done at one kind, at all times and in this month. */
export type LeaderboardRow = {
  userId: string;
  kind: GameKind;
  played: number;
  wins: number;
  playedMonth: number;
  winsMonth: number;
};

export type Standing = { userId: string; played: number; wins: number; rank: number };

/** Gives each line its place from 1. Lines that are level share the better one, and the next has its own. */
export function ranked<Line>(lines: readonly Line[], isLevel: (a: Line, b: Line) => boolean) {
  const places: (Line & { rank: number })[] = [];
  for (const [at, line] of lines.entries()) {
    const before = places.at(-1);
    places.push({ ...line, rank: before && isLevel(before, line) ? before.rank : at + 1 });
  }
  return places;
}

/** By the ids' own order, whatever the phone's language. */
export const byId = (a: { userId: string }, b: { userId: string }): number =>
  a.userId < b.userId ? -1 : Number(a.userId > b.userId);

export function standings(
  rows: readonly LeaderboardRow[],
  kind: GameKind | 'all',
  period: 'month' | 'all',
): Standing[] {
  const sums = new Map<string, Omit<Standing, 'rank'>>();
  for (const row of rows) {
    if (kind !== 'all' && row.kind !== kind) continue;
    const { played, wins } = sums.get(row.userId) ?? { played: 0, wins: 0 };
    sums.set(row.userId, {
      userId: row.userId,
      played: played + (period === 'month' ? row.playedMonth : row.played),
      wins: wins + (period === 'month' ? row.winsMonth : row.wins),
    });
  }
  const lines = [...sums.values()]
    .filter(({ played }) => played > 0)
    .sort((a, b) => b.wins - a.wins || a.played - b.played || byId(a, b));
  return ranked(lines, (a, b) => a.wins === b.wins && a.played === b.played);
}

/** What those are called who are ahead of all others. Nobody is before the first win. */
export const leaderNames = (
  table: readonly { userId: string; wins: number; rank: number }[],
  nameOf: (userId: string) => string,
  user: string | null,
): string[] =>
  table
    .filter(({ rank, wins }) => rank === 1 && wins > 0)
    .map(({ userId }) => (userId === user ? 'You' : nameOf(userId)));

export function leaderLine(...lead: Parameters<typeof leaderNames>): string | null {
  const names = leaderNames(...lead);
  if (names.length === 0) return null;
  if (names.length > 1) return `${joinNames(names)} are level at the top.`;
  return names[0] === 'You' ? "You're leading." : `${names[0]} is leading.`;
}
