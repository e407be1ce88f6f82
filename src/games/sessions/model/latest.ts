type Stamped = { id: string; updatedAt: number };

/** Of two states of a game the later one: they don't always arrive in their order. The same one again changes nothing. */
export const laterOf = <Game extends Stamped>(shown: Game | null | undefined, next: Game): Game =>
  shown?.id === next.id && shown.updatedAt >= next.updatedAt ? shown : next;

/**
 * What was read of a list, the latest change first, but no game in a state older than the one shown, and with those that
 * have changed since.
 */
export function laterOfAll<Game extends Stamped>(shown: readonly Game[], read: readonly Game[]): Game[] {
  const readAt = read[0]?.updatedAt ?? 0;
  const isNew = (game: Game) => game.updatedAt > readAt && !read.some(({ id }) => id === game.id);
  return [
    ...shown.filter(isNew),
    ...read.map((game) =>
      laterOf(
        shown.find(({ id }) => id === game.id),
        game,
      ),
    ),
  ];
}

/** A list with a game that has changed or is new, the latest change first. */
export const withGame = <Game extends Stamped>(shown: readonly Game[], game: Game): Game[] =>
  [
    laterOf(
      shown.find(({ id }) => id === game.id),
      game,
    ),
    ...shown.filter(({ id }) => id !== game.id),
  ].sort((a, b) => b.updatedAt - a.updatedAt);

/** The same, but what was there keeps its place. */
export const inPlace = <Game extends Stamped>(shown: readonly Game[], game: Game): Game[] =>
  shown.some(({ id }) => id === game.id)
    ? shown.map((each) => (each.id === game.id ? laterOf(each, game) : each))
    : [...shown, game];
