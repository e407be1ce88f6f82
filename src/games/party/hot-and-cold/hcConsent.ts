/** How long a yes given with "again" waits for the next game, in ms. */
const CARRIED_MS = 60_000;

/**
 * In which games somebody shares their place. It is forgotten when the app closes, and never serves the next person who
 * signs in on the phone.
 */
export function createHcConsent(now: () => number) {
  const games = new Set<string>();
  /** Until when a room's next game takes over the yes. */
  const rooms = new Map<string, number>();
  const keyOf = (id: string, me: string | null) => `${me} ${id}`;
  const give = (gameId: string, me: string | null): void => void games.add(keyOf(gameId, me));
  return {
    give,
    carry: (roomId: string, me: string | null): void => void rooms.set(keyOf(roomId, me), now() + CARRIED_MS),
    has(gameId: string, roomId: string, me: string | null): boolean {
      if (games.has(keyOf(gameId, me))) return true;
      const until = rooms.get(keyOf(roomId, me)) ?? 0;
      rooms.delete(keyOf(roomId, me));
      if (now() >= until) return false;
      give(gameId, me);
      return true;
    },
  };
}
