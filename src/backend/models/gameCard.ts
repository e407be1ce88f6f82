/*
 * Turns the game columns of a message into a card, and the card together with a live snapshot into
 * the words and button shown. `gameCardOf` comes first and refuses incomplete rows, so the later
 * steps can rely on all four fields. `gameCardView` writes its line from the card alone, which
 * works even before a snapshot is read; state and button come from `offerOf`, which leaves lobbies
 * to `openOffer`. Nothing is kept between calls.
 */
import { leftClock } from '@/clock';
import { joinNames } from '@/joinNames';
import { oneOf, type Raw, textOf } from './fields';
import { GAME_CARD_NAME, type GameKind, type GameScope } from './game';
import { type GameSnapshot, type HeldSnapshot, isMyTurn } from './gameSnapshot';

/** A game that somebody started. */
export type MessageGameCard = { gameId: string; scope: GameScope; kind: GameKind; from: string };

/**
 * Taken from the table of names, so a kind is accepted from a row exactly when it has a name to
 * show.
 */
const KINDS = Object.keys(GAME_CARD_NAME) as GameKind[];

/** The game that a message tells of, if it tells of one. */
export function gameCardOf(row: Raw<'messages'>): MessageGameCard | null {
  const [gameId, from] = [textOf(row.game_id), textOf(row.game_from)];
  const scope = oneOf(['couple', 'circle'], row.game_scope);
  const kind = oneOf(KINDS, row.game_kind);
  return gameId && from && scope && kind ? { gameId, scope, kind, from } : null;
}

export const gameRoute = (scope: GameScope, gameId: string): string =>
  scope === 'couple' ? `/couples/game/${gameId}` : `/games/play/${gameId}`;

export const gameCardRoute = (card: MessageGameCard): string => gameRoute(card.scope, card.gameId);

export type GameCardView = { kicker: string; line: string; state: string; button: string };

/** What the card of a game says and offers. `now` is the server's time, in milliseconds, for the start of a lobby. */
export function gameCardView(
  card: MessageGameCard,
  snapshot: HeldSnapshot,
  me: string | null,
  nameOf: (userId: string) => string,
  now?: number,
): GameCardView | null {
  const kicker = GAME_CARD_NAME[card.kind];
  const line = `${card.from === me ? 'You' : nameOf(card.from)} started ${kicker}`;
  const offer = offerOf(snapshot, me, nameOf, now);
  // Without an offer there is no card at all, rather than one with an empty state.
  return offer && { kicker, line, state: offer[0], button: offer[1] };
}

type Offer = [state: string, button: string];

function offerOf(
  snapshot: HeldSnapshot,
  me: string | null,
  nameOf: (userId: string) => string,
  now: number | undefined,
): Offer | null {
  // These two checks must come before the fields are read, because neither value is a game.
  if (snapshot === null) return ['Loading', 'Play'];
  if (snapshot === 'gone') return ['Ended', 'See result'];
  const { status, players, turn, winners } = snapshot;
  // An empty seat is null as well, so without the first check a user who isn't known would count
  // as sitting in it.
  const playing = me !== null && players.includes(me);
  switch (status) {
    case 'open':
      return openOffer(snapshot, playing, now);
    case 'active':
      if (!playing) return ['In play', 'Watch'];
      // Asked before `turn` is looked at, because in games played in rounds several players can be
      // due while `turn` is null.
      if (isMyTurn(snapshot, me)) return ['Your turn', 'Play'];
      return [turn ? `${nameOf(turn)}'s turn` : 'In play', 'Play'];
    case 'won':
      // Without this, an empty list of winners would leave a bare " won".
      if (winners.length === 0) return ['Ended', 'See result'];
      // The set works on names, not ids, so two winners who share a name are named once.
      return [
        `${me !== null && winners.includes(me) ? 'You' : joinNames([...new Set(winners.map(nameOf))])} won`,
        'See result',
      ];
    case 'draw':
      return ['Draw', 'See result'];
    case 'abandoned':
      return ['Ended', 'See result'];
    default:
      return null; // a status of a newer backend
  }
}

function openOffer({ players, seats, startsAt }: GameSnapshot, playing: boolean, now: number | undefined): Offer {
  const taken = players.filter(Boolean).length;
  const seated = seats > 2 ? ` · ${taken} of ${seats}` : '';
  // `now` is compared with undefined because 0 is a valid time; a missing start just drops this
  // part.
  const start = startsAt && now !== undefined ? ` · starts in ${leftClock(startsAt - now)}` : '';
  // Comes before the check for free seats, so a player in a full lobby still reads that it waits,
  // not "Full".
  if (playing) return [`Waiting for players${seated}${start}`, 'Play'];
  if (taken < seats) return [`Waiting for you${seated}${start}`, seats > 2 ? 'Join' : 'Play'];
  return [`Full${start}`, 'Watch'];
}
