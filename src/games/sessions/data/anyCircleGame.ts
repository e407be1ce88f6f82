import type { CircleGame } from '@/backend/models/game';
import { createListeners } from '@/listeners';
import type { Room } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import type { Store } from '@/store';
import { CIRCLE_GAMES } from './circleGames';
import { followGames } from './gameFeeds';

type Rooms = Pick<Store<Room[]>, 'get' | 'subscribe'>;

/** As many as one filter can name. */
const MOST_ROOMS = 100;

const feeds = new WeakMap<Rooms, ReturnType<typeof createFeed>>();

/**
 * Tells the games of all these rooms as they begin and change, until the returned function is called, through one feed
 * for all who ask. `onMissed` says that some changes may not have been told.
 */
export function onAnyCircleGame(
  rooms: Rooms,
  onGame: (game: CircleGame) => void,
  onMissed: () => void = () => {},
): () => void {
  const feed = feeds.get(rooms) ?? createFeed(rooms);
  feeds.set(rooms, feed);
  return feed.follow(onGame, onMissed);
}

function createFeed(rooms: Rooms) {
  const games = createListeners<[CircleGame]>();
  const missed = createListeners();
  let followers = 0;
  let named = '';
  let stop = () => {};
  let leaveRooms = () => {};

  /** Names the rooms: without a filter the server would ask about every game anywhere, for every phone. */
  function name(ids: string) {
    if (ids === named) return;
    named = ids;
    stop();
    stop = ids
      ? followGames(
          CIRCLE_GAMES,
          { name: 'circle_games_any', filter: `constellation_id=in.(${ids})` },
          games.tell,
          missed.tell,
        )
      : () => {};
  }

  const renew = () => name(idsOf(rooms.get()));

  return {
    follow(onGame: (game: CircleGame) => void, onMissed: () => void) {
      const leave = [games.add(onGame), missed.add(onMissed)];
      if (followers++ === 0) {
        leaveRooms = rooms.subscribe(renew);
        renew();
      }
      let hasLeft = false;
      return () => {
        if (hasLeft) return;
        hasLeft = true;
        for (const each of leave) each();
        if (--followers > 0) return;
        leaveRooms();
        name('');
      };
    },
  };
}

/** A direct chat has no games. */
const idsOf = (rooms: readonly Room[]): string =>
  rooms
    .filter((room) => !isDirect(room))
    .map(({ id }) => id)
    .sort()
    .slice(0, MOST_ROOMS)
    .join(',');
