/*
 * Puts the state of a circle game into short English lines. The status picks the line first; for
 * an open, active or won game a helper then looks at the seats, the kind and the turn, or at the
 * winners. Everything is worked out from the game handed in, and nothing is kept between calls.
 * Names come from the caller's lookup, which has to cope with null, since a turn or a first seat
 * can be empty.
 */
import type { CircleGame } from '@/backend/models/game';
import { joinNames } from '@/joinNames';
import { doneCount, isForTwo, neverBegan, seated, seatOf } from './circleGame';
import { GAME_NAME, isTwoPlayer, minPlayers, QUESTIONS, rotates } from './gameKinds';

type NameOf = (userId: string | null) => string;

export const seatsLine = (game: CircleGame): string => `${seated(game).length} of ${game.seats} seats`;

/** What leaving is called for this person. */
export function leaveLabel(game: CircleGame, user: string | null): string {
  if (game.status === 'open') return seatOf(game, user) === 0 ? 'Cancel this game' : 'Leave this game';
  // Tested before the size of the game, so a timed game of two reads "Give up" and not "End this
  // game".
  if (game.timed && game.status === 'active') return 'Give up';
  // Bottle needs three players: with three seated the label is "End this game", with four "Leave
  // this game".
  const endsIt = isForTwo(game) || (rotates(game.kind) && seated(game).length <= minPlayers(game.kind));
  return endsIt ? 'End this game' : 'Leave this game';
}

/** How a game stands, in one line. */
export function statusLine(game: CircleGame, user: string | null, nameOf: NameOf): string | null {
  switch (game.status) {
    case 'open':
      return openLine(game, user, nameOf);
    case 'active':
      return activeLine(game, user, nameOf);
    case 'won':
      return wonLine(game, user, nameOf);
    case 'draw':
      return "It's a draw.";
    case 'abandoned':
      if (game.endedBy) return `${game.endedBy === user ? 'You' : nameOf(game.endedBy)} ended this game.`;
      return neverBegan(game) ? 'Nobody else joined in time.' : 'This game ended.';
    default:
      return null;
  }
}

/** What a result begins with when the game was broken off; null when it was played to its end. */
export function brokenOff(game: CircleGame, user: string | null, nameOf: NameOf) {
  if (game.status !== 'abandoned') return null;
  return { kicker: GAME_NAME[game.kind], title: statusLine(game, user, nameOf) ?? '' };
}

function openLine(game: CircleGame, user: string | null, nameOf: NameOf): string {
  if (isForTwo(game)) return 'Waiting for a second player.';
  if (seatOf(game, user) !== 0) return `Waiting for ${nameOf(game.players[0] ?? null)} to start.`;
  // At most 2 with somebody in the first seat, as no kind needs more than three players. Below
  // zero once there are more than needed.
  const missing = minPlayers(game.kind) - game.players.length;
  if (missing <= 0) return 'Start when everyone is in.';
  return missing > 1 ? 'Waiting for two more to join.' : 'Waiting for someone to join.';
}

function activeLine(game: CircleGame, user: string | null, nameOf: NameOf): string {
  const { kind, turn, round, players, board } = game;
  if (isTwoPlayer(kind) || rotates(kind) || kind === 'blockade') {
    // Without the null check, a missing turn would equal a missing user and read "Your turn."
    return turn !== null && turn === user ? 'Your turn.' : `${nameOf(turn)}'s turn.`;
  }
  if (kind === 'hotcold') {
    // The board counts the hider's seat from 1, so 2 means players[1]. `||` rather than `??`,
    // because a 0 must fall back to the first seat too.
    const hider = players[(board[1] || 1) - 1] ?? null;
    return hider !== null && hider === user ? "You're hiding." : `${nameOf(hider)} is hiding.`;
  }
  const { done, of } = doneCount(game);
  // Rounds count from 0: round 0 is shown as question 1.
  if (kind === 'trivia') return `Question ${round + 1} of ${QUESTIONS}. ${done} of ${of} answered.`;
  return `${done} of ${of} rolled.`;
}

function wonLine(game: CircleGame, user: string | null, nameOf: NameOf): string {
  const { winners } = game;
  if (winners.length === 0) return 'This game is over.';
  const result = user !== null && winners.includes(user) ? 'You won!' : `${joinNames(winners.map(nameOf))} won.`;
  // The reason goes before the result, as in "Ann left. You won!"
  const forfeit = forfeitLine(game, user, nameOf);
  return forfeit ? `${forfeit} ${result}` : result;
}

/** Who gave a game away, and how; null when it was played to its end. */
export function forfeitLine(
  { forfeit, endedBy }: Pick<CircleGame, 'forfeit' | 'endedBy'>,
  user: string | null,
  nameOf: NameOf,
): string | null {
  if (!forfeit || !endedBy) return null;
  const who = endedBy === user ? 'You' : nameOf(endedBy);
  return `${who} ${forfeit === 'time' ? 'ran out of time' : 'left'}.`;
}

type Versus = Pick<CircleGame, 'status' | 'turn' | 'winners'>;

/** What stands under the name of one of two who play. */
export function seatState({ status, turn, winners }: Versus, player: string, user: string | null): string {
  if (status === 'active') return turn !== player ? 'Waiting' : player === user ? 'Your turn' : 'Their turn';
  if (status === 'won') return winners.includes(player) ? 'Won this game' : 'Good game';
  return status === 'draw' ? 'Drawn' : 'Ended';
}
