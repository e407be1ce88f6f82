import { createCatchingUp } from '@/backend/client/retrying';
import { idOf, type Raw } from '@/backend/models/fields';
import { followRows } from '@/backend/realtime/rowFeed';
import { laterOf } from '../model/latest';

type Table = 'circle_games' | 'couple_games';

type Calls<In extends Table, Game> = {
  table: In;
  toGame: (row: Raw<In>) => Game | null;
  read: (gameId: string) => Promise<Game | null>;
};

/**
 * Tells each later state of one game, until the returned function is called. What the feed may have missed is read, and
 * told like any change.
 */
export function followGame<In extends Table, Game extends { id: string; updatedAt: number }>(
  { table, toGame, read }: Calls<In, Game>,
  gameId: string,
  tell: (game: Game) => void,
): () => void {
  let isOver = false;
  let last: Game | null = null;
  function hear(game: Game | null) {
    if (isOver || !game || laterOf(last, game) !== game) return;
    last = game;
    tell(game);
  }
  const missed = createCatchingUp(() => read(gameId), hear, 'games.follow');
  const stop = followRows({
    name: `${table}:${gameId}`,
    table,
    changes: ['UPDATE'],
    filter: `id=eq.${gameId}`,
    onRow: (row) => hear(toGame(row)),
    onGap: missed.read,
    onJoin: missed.read,
  });
  return () => {
    isOver = true;
    missed.stop();
    stop();
  };
}

export type RematchListener = {
  /** Somebody has just begun it. */
  made: (nextId: string) => void;
  /** It was there before anybody listened. */
  known?: (nextId: string) => void;
};

/** Tells the game that follows this one, once, until the returned function is called. */
export function followRematch(
  table: Table,
  gameId: string,
  read: (gameId: string) => Promise<string | null>,
  { made, known }: RematchListener,
): () => void {
  let isOver = false;
  /** Undefined until the first answer. */
  let next: string | null | undefined;

  function hear(id: string | null, tell: RematchListener['known']) {
    if (isOver || (next && !id) || id === next) return;
    next = id;
    if (id) tell?.(id);
  }
  const missed = createCatchingUp(
    () => read(gameId),
    (id) => hear(id, next === undefined ? known : made),
    table === 'circle_games' ? 'groupGames.game.next' : 'couples.game.next',
  );

  const stop = followRows({
    name: `${table}_next:${gameId}`,
    table,
    changes: ['INSERT'], // its later changes are its own
    filter: `rematch_of=eq.${gameId}`,
    onRow: ({ id }) => hear(idOf(id), made),
    onGap: missed.read,
    onJoin: missed.read,
  });
  missed.read();
  return () => {
    isOver = true;
    missed.stop();
    stop();
  };
}

/**
 * Tells the games that the filter names as they begin and change. `onMissed` says that some changes may not have been
 * told: read the list again. It comes once soon after the start, too.
 */
export const followGames = <In extends Table, Game>(
  { table, toGame }: Pick<Calls<In, Game>, 'table' | 'toGame'>,
  { name, filter }: { name: string; filter: string },
  onGame: (game: Game) => void,
  onMissed: () => void,
): (() => void) =>
  followRows({
    name,
    table,
    changes: ['INSERT', 'UPDATE'],
    filter,
    onRow(row) {
      const game = toGame(row);
      if (game) onGame(game);
    },
    onGap: onMissed,
    onJoin: onMissed,
  });
