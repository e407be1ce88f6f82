/*
 * Turns a circle's games into what its page shows: lists split by status, the one game put forward
 * for the user, and the words for titles, players and pace. Nothing is fetched or kept here. The
 * caller hands in the games, the user's id and a lookup for names, and the order of the games
 * given decides ties.
 */
import type { CircleGame, GameKind } from '@/backend/models/game';
import { circleSnapshot, isMyTurn } from '@/backend/models/gameSnapshot';
import { bankPackTitle } from '@/games/content/triviaFilter';
import { packOf } from '@/games/party/decks/triviaTitles';
import { canJoin, isSeated, seated } from '../model/circleGame';
import { canBeTimed, GAME_NAME, isTwoPlayer, minPlayers, MOVE_SECONDS } from '../model/gameKinds';

/**
 * The full `Record` makes a new kind a type error until it has a line here.
 */
export const HUB_SUBTITLE: Readonly<Record<GameKind, string>> = {
  tictactoe: 'Three in a row wins',
  connect4: 'Four in a line wins',
  ayo: 'Make fours, keep them',
  trivia: 'Ten questions, most right wins',
  dice: 'Everyone rolls, highest wins',
  truthdare: 'Answer it or do it',
  bottle: 'It picks who goes next',
  mostlikely: 'Vote on who fits',
  thisorthat: 'Quick picks, see who matches',
  rather: 'Pick a side, defend it',
  truths: 'Spot the fib',
  story: 'One line each, blind',
  draw: 'One draws, the rest guess',
  blockade: 'Race across, wall each other in',
  hotcold: 'Find each other by distance',
};

export const isDue = (game: CircleGame, me: string | null): boolean => isMyTurn(circleSnapshot(game), me);

/** The games of a circle as its page shows them, each list in the order given. */
export function sortGames(games: readonly CircleGame[], me: string | null) {
  // A game that is neither open nor active falls out of the result altogether.
  const lobbies = games.filter(({ status }) => status === 'open');
  const active = games.filter(({ status }) => status === 'active');
  // Seated in A and B with only B due, the user gets B as `own`, and A stays among `others`. With
  // no turn due it is A, the first.
  const mine = active.filter((game) => isSeated(game, me));
  /** The one that the user plays, first of all where it is their turn. */
  const own = mine.find((game) => isDue(game, me)) ?? mine[0] ?? null;
  return {
    lobbies,
    own,
    others: active.filter((game) => game !== own),
    joinable: lobbies.find((game) => canJoin(game, me)) ?? null,
  };
}

/** The name of a game, with that of its questions. */
export function gameTitle({ kind, pack }: Pick<CircleGame, 'kind' | 'pack'>): string {
  // A question bank's title goes before that of a built-in pack. With neither, the bare name of
  // the game stands.
  const questions = bankPackTitle(pack) ?? packOf(pack)?.title;
  return questions ? `${GAME_NAME[kind]}: ${questions}` : GAME_NAME[kind];
}

export function playersLine(game: CircleGame, nameOf: (userId: string) => string): string {
  const names = seated(game).map(nameOf);
  // A two-player game with one seat taken shows that single name, without a separator.
  return names.join(isTwoPlayer(game.kind) && names.length === 2 ? ' vs ' : ', ');
}

/** For how many a kind is, and its pace. */
export function kindMeta(kind: GameKind, timed: boolean): string {
  // Returns before `timed` is looked at, so this kind shows no pace.
  if (kind === 'hotcold') return 'Nearby · 2–6';
  const players = isTwoPlayer(kind)
    ? 'Two · 2 players'
    : kind === 'blockade'
      ? 'Strategy · 2 or 4 players'
      : `Group · ${minPlayers(kind)}–8`;
  // An untimed game shows no pace either. The word 'untimed' is for a kind that can't be timed
  // although `timed` is set.
  if (!timed) return players;
  return `${players} · ${canBeTimed(kind) ? `${MOVE_SECONDS[kind]}s` : 'untimed'}`;
}
