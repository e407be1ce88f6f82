import type { CircleGame } from '@/backend/models/game';
import { leftClock } from '@/clock';
import { joinNames } from '@/joinNames';

/** The countdowns that the host of a game can choose from. */
export const LOBBY_SECONDS = [60, 120, 300] as const;

/** Whether somebody has a seat, has looked, or neither. */
export type RosterState = 'in' | 'seen' | 'unseen';
export type LobbyPerson = { userId: string; state: RosterState };
export type LobbyRoster = { people: LobbyPerson[]; mutedByMe: boolean };

/** A game that is about to begin, as it is shown wherever the user is. */
export type LiveLobby = {
  game: CircleGame;
  roster: LobbyRoster;
  /** By user id. */
  names: ReadonlyMap<string, string>;
};

/** The time until a game begins, as in 1:05; both times are the server's. */
export const lobbyClock = (startsAt: number | null, now: number): string | null =>
  startsAt === null ? null : leftClock(startsAt - now);

/** Who was invited and hasn't looked yet. */
export const unseenLine = (names: readonly string[]): string | null =>
  names.length === 0 ? null : `${joinNames(names)} ${names.length === 1 ? 'was' : 'were'} invited · not opened yet`;
