import { reported } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import type { CircleGame, CoupleGame, GameKind, GameScope } from '@/backend/models/game';
import { callKicker, isInviteFor } from '@/games/party/decks/triviaInvite';
import { gamePackTitle } from '@/games/party/decks/triviaTitles';
import { createStore } from '@/store';
import { isLive, isSeated } from '../model/circleGame';

/** How long the partner's phone is called, from when the game was made. */
export const RINGS_MS = 30_000;

/** The partner wants to play. Times are the server's. */
export type PlayCall = {
  gameId: string;
  scope: GameScope;
  kind: GameKind;
  /** Who calls. */
  from: string;
  until: number;
  /** `ask`: the user has no seat yet. */
  trivia?: { title: string; kicker: string; ask: boolean };
};

function callOfCouple(game: CoupleGame, me: string): PlayCall | null {
  const [from] = game.players;
  if (game.status !== 'active' || game.moves > 0 || !from || from === me || !game.players.includes(me)) return null;
  const until = (game.createdAt ?? game.updatedAt) + RINGS_MS;
  return { gameId: game.id, scope: 'couple', kind: game.kind, from, until };
}

function callOfCircle(game: CircleGame, me: string, roomId: string, partner: string): PlayCall | null {
  const [from] = game.players;
  if (game.circleId !== roomId || game.moves > 0 || !from || from === me || !isLive(game)) return null;
  const ask = isInviteFor(game, me, roomId);
  if (!ask && !isSeated(game, me)) return null;
  const { id: gameId, kind } = game;
  const call = { gameId, scope: 'circle', kind, from, until: game.createdAt + RINGS_MS } as const;
  if (kind !== 'trivia') return call;
  return { ...call, trivia: { title: gamePackTitle(game.pack), kicker: callKicker(game, partner), ask } };
}

type Calls = {
  members: (roomId: string) => Promise<readonly { userId: string; name: string }[]>;
  coupleGames: (roomId: string) => Promise<CoupleGame[]>;
  circleGames: (roomId: string) => Promise<CircleGame[]>;
  followCouple: (roomId: string, onGame: (game: CoupleGame) => void, onMissed: () => void) => () => void;
  followCircle: (onGame: (game: CircleGame) => void, onMissed: () => void) => () => void;
};

/** Whether the user looks at this game already, or at the one that it follows. */
type IsThere = (call: PlayCall) => Promise<boolean>;

/** The games that have called each user of this phone, for as long as the app runs: each of them calls once. */
const shown = new Set<string>();

/** Hears when the partner starts a game, and calls the user to it. */
export function createPlayCalls(me: string, roomId: string, calls: Calls) {
  const call = createStore<PlayCall | null>(null);
  const partner = createStore('Your partner');
  let isOver = false;
  let isThere: IsThere = async () => false;

  async function ring(next: PlayCall | null) {
    const key = `${me} ${next?.gameId}`;
    const mayRing = () => !isOver && next !== null && !call.get() && !shown.has(key) && next.until > serverNow();
    if (!next || !mayRing()) return;
    const isSeen = await isThere(next).catch(() => false); // rather a call too many
    if (!mayRing()) return;
    shown.add(key);
    if (!isSeen) call.set(next);
  }

  function hearCouple(game: CoupleGame) {
    if (call.get()?.gameId === game.id && game.status !== 'active') call.set(null);
    void ring(callOfCouple(game, me));
  }

  function hearCircle(game: CircleGame) {
    const current = call.get();
    const isDone = current?.trivia?.ask ? game.status !== 'open' : !isLive(game);
    if (current?.gameId === game.id && isDone) call.set(null);
    void ring(callOfCircle(game, me, roomId, partner.get()));
  }

  const missed =
    <Game>(read: (roomId: string) => Promise<Game[]>, hear: (game: Game) => void) =>
    () =>
      void read(roomId).then((games) => games.forEach(hear), reported('takeover.read'));

  return {
    call,
    /** What the partner is called. */
    partner,
    end: () => call.set(null),
    start(look: IsThere): () => void {
      isOver = false;
      isThere = look;
      calls.members(roomId).then((members) => {
        const other = members.find(({ userId }) => userId !== me);
        if (other && !isOver) partner.set(other.name);
      }, reported('takeover.members'));
      const stops = [
        calls.followCouple(roomId, hearCouple, missed(calls.coupleGames, hearCouple)),
        calls.followCircle(hearCircle, missed(calls.circleGames, hearCircle)),
      ];
      return () => {
        isOver = true;
        for (const stop of stops) stop();
      };
    },
  };
}
