import { report, reported } from '@/backend/client/report';
import type { Connection } from './people/connection';
import { createStore, type Store } from '@/store';
import type { Room } from './room';
import type { Lists, roomsCalls } from './roomsCalls';
import type { Rooms } from './RoomsContext';
import { whileInFront } from './whileInFront';

const REFRESH_MS = 30_000;

/** One person's time here, from being ready to leaving. */
type Stay = {
  userId: string;
  /** What is shown came from the phone or the backend, and is not just empty for want of an answer. */
  hasLists: boolean;
  /** The backend has answered. */
  isServed: boolean;
  /** Done once what the phone has kept is shown. */
  kept: Promise<void>;
  /** Ends what goes on in the background for as long as they stay. */
  end?: () => void;
};

const loadCalls = async () => (await import('./roomsCalls')).roomsCalls;

/** The signed-in user's rooms and connections: at once as the phone has kept them, then as the backend has them. */
export function createRooms(
  load: () => Promise<typeof roomsCalls> = loadCalls,
): Rooms & { start(userId: string): () => void } {
  const allRooms = createStore<Room[]>([]);
  const connections = createStore<Connection[]>([]);
  const loading = createStore(false);
  const loaded = createStore(false);
  const failed = createStore(false);
  const selectedId = createStore<string | null>(null);

  let stay: Stay | null = null;
  let latest = 0;
  let reading = Promise.resolve();

  /** Answers whether that changed anything. */
  function show(mine: Stay, lists: Lists): boolean {
    const changes = [replace(allRooms, lists.rooms), replace(connections, lists.connections)];
    mine.hasLists = true;
    loaded.set(true);
    failed.set(false);
    return changes.includes(true);
  }

  async function arrive(mine: Stay) {
    const calls = await load();
    if (mine !== stay) return;
    const releases = [calls.tidy(mine.userId), calls.onRoomsChange(mine.userId, () => void read())];
    mine.end = () => releases.forEach((release) => release());
    const kept = await calls.readKept(mine.userId);
    if (kept && mine === stay && !mine.isServed) show(mine, kept);
  }

  async function hold(mine: Stay, lists: Lists) {
    const isFirst = !mine.isServed;
    mine.isServed = true;
    const isNews = show(mine, lists);
    if (isFirst || isNews) await (await load()).keep(mine.userId, lists);
  }

  /** Done when the newest read is there, should another one begin meanwhile. */
  function read(): Promise<void> {
    const mine = stay;
    if (!mine) return Promise.resolve();
    const turn = ++latest;
    const settled = () => {
      loaded.set(true);
      loading.set(false);
    };
    reading = load()
      .then((calls) => calls.readLists())
      .then(
        (lists) => {
          if (turn !== latest) return reading;
          void hold(mine, lists);
          settled();
        },
        async (error: unknown) => {
          report(error, 'rooms.refresh');
          await mine.kept; // without a connection a read fails before the phone has looked
          if (turn !== latest) return reading;
          failed.set(!mine.hasLists);
          settled();
        },
      );
    return reading;
  }

  function refresh(): Promise<void> {
    if (stay) loading.set(true);
    return read();
  }

  function leave() {
    stay?.end?.();
    stay = null;
    latest++;
    reading = Promise.resolve();
    allRooms.set([]);
    connections.set([]);
    for (const flag of [loading, loaded, failed]) flag.set(false);
  }

  return {
    allRooms,
    connections,
    loading,
    loaded,
    failed,
    selectedId,
    refresh,
    select: selectedId.set,

    async create(name, kind, layers, id) {
      const made = await (await load()).createRoom(name, kind, layers, id);
      await refresh();
      return made;
    },

    async join(code, layers) {
      const joined = await (await load()).joinRoom(code, layers);
      if (joined.ok) await refresh();
      return joined;
    },

    /** Keeps the lists of somebody who is signed in and ready, until they leave. */
    start(userId) {
      stay = { userId, hasLists: false, isServed: false, kept: Promise.resolve() };
      stay.kept = arrive(stay).catch(reported('rooms.arrive'));
      void refresh();
      const release = whileInFront(REFRESH_MS, () => void read());
      return () => {
        release();
        leave();
      };
    },
  };
}

/** An answer that says the same changes nothing, so that no screen draws itself anew for it. */
function replace<T>(held: Store<T[]>, next: T[]): boolean {
  if (JSON.stringify(held.get()) === JSON.stringify(next)) return false;
  held.set(next);
  return true;
}
