import { useEffect } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report, reported } from '@/backend/client/report';
import { createOwnedStore } from '@/backend/data/owner';
import { useAwake } from '@/design/motion/useAwake';
import { peopleByRoom } from '@/rooms/members';
import { forgetEndedMoments } from '@/rooms/files/playedVideos';
import type { Room, RoomPerson } from '@/rooms/room';
import { outsideCouples } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { createStore, useStore } from '@/store';
import { listSeenSparks, listSparks, markSparkSeen } from '../momentsData';
import { useMomentOutboxStores } from '../outbox/MomentOutboxContext';
import type { Spark } from '../spark';

export type Moments = {
  /** Newest first, without those of couples. */
  moments: Spark[];
  /** Those of couples too. */
  all: Spark[];
  /** The ids of what the user has looked at. */
  seen: ReadonlySet<string>;
  /** Everybody in the user's rooms, once for each room. */
  people: RoomPerson[];
  byRoom: ReadonlyMap<string, RoomPerson[]>;
};

/** Nothing tells a phone of what the others post while it shows them. */
const AGAIN_MS = 60_000;

/** `error` is what the last read failed with. */
type State = { data: Moments | null; error: unknown };

/** What one person may see, read anew by whoever shows it. The read that was asked for last counts. */
const store = createOwnedStore(() => {
  const state = createStore<State>({ data: null, error: null });
  const marked = new Set<string>(); // here, whatever the backend has heard of it
  let asked = 0;

  return {
    state,
    /** Fails without the rooms: they tell whose the moments are, and which are the couple's. */
    async read(rooms: readonly Room[] | null, where: string): Promise<void> {
      const mine = ++asked;
      try {
        if (!rooms) throw new Error("The rooms couldn't be read.");
        const [all, seen, byRoom] = await Promise.all([listSparks(), listSeenSparks(), peopleByRoom()]);
        if (mine !== asked) return;
        const data = {
          all,
          moments: outsideCouples(all, ({ constellationId }) => constellationId, rooms),
          seen: new Set([...seen, ...marked]),
          people: rooms.flatMap(({ id }) => byRoom.get(id) ?? []),
          byRoom,
        };
        state.set({ data, error: null });
        void forgetEndedMoments(all.map(({ id }) => id));
      } catch (error) {
        report(error, where);
        if (mine === asked) state.set({ ...state.get(), error });
      }
    },
    see(id: string) {
      marked.add(id);
      const { data, error } = state.get();
      if (data && !data.seen.has(id)) state.set({ data: { ...data, seen: new Set([...data.seen, id]) }, error });
      void markSparkSeen(id).catch(reported('spark.seen'));
    },
  };
});

/** Notes that the user looks at a moment. It counts at once, and is told each time: the last telling may be lost. */
export const seeMoment = (id: string): void => store.get().see(id);

/**
 * The moments that the user may see: read every minute, and whenever the screen or the app comes to the front, the phone
 * comes back online, the user's rooms change or a moment of theirs has been posted. What a failed read leaves behind stays.
 */
export function useMoments(where: string) {
  const rooms = useRoomStores();
  const isLoaded = useStore(rooms.loaded);
  const hasNoRooms = useStore(rooms.failed);
  const roomIds = useStore(rooms.allRooms)
    .map(({ id }) => id)
    .join();
  const posted = useStore(useMomentOutboxStores().posted);
  const isAwake = useAwake();
  const { state, read } = useStore(store);
  const readNow = () => read(rooms.failed.get() ? null : rooms.allRooms.get(), where);
  useEffect(() => {
    if (!isAwake || !isLoaded) return;
    const release = eachTimeOnline(readNow);
    const beat = setInterval(() => void readNow(), AGAIN_MS);
    return () => {
      release();
      clearInterval(beat);
    };
  }, [isAwake, isLoaded, hasNoRooms, roomIds, posted, read]);

  async function retry() {
    if (rooms.failed.get()) await rooms.refresh();
    await readNow();
  }
  return { ...useStore(state), retry: () => void retry() };
}
