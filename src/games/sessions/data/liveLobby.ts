import { report, reported } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import type { CircleGame } from '@/backend/models/game';
import { createStore } from '@/store';
import type { LiveLobby, LobbyRoster } from '../model/lobby';

type Calls = {
  list: () => Promise<CircleGame[]>;
  roster: (gameId: string) => Promise<LobbyRoster>;
  members: (roomId: string) => Promise<readonly { userId: string; name: string }[]>;
  due: (gameId: string) => Promise<void>;
  follow: (onGame: (game: CircleGame) => void, onMissed: () => void) => () => void;
  syncClock: () => Promise<void>;
};

/** Changes come in bursts, and one look is enough for all. */
const SETTLE_MS = 400;
const SECOND = 1_000;
/** Once a countdown is over the server is asked at once, and then in every fifth second. */
const ASK_EVERY = 5;

/**
 * The lobbies that each user of this phone wants to see no more, for as long as the app runs. Those that were muted are
 * known to the backend too.
 */
const hidden = new Set<string>();

/** Finds the one lobby to show to the user wherever they are, and keeps it live. Without a user there is none. */
export function createLiveLobby(userId: string | null, calls: Calls) {
  const lobby = createStore<LiveLobby | null>(null);
  /** The server's time. It goes on while a lobby shows. */
  const now = createStore(serverNow());
  let latest = 0;
  let settling: ReturnType<typeof setTimeout> | undefined;
  let ticking: ReturnType<typeof setInterval> | undefined;
  let overFor = 0;

  const keyOf = (gameId: string) => `${userId} ${gameId}`;

  async function find(): Promise<LiveLobby | null> {
    for (const game of await calls.list()) {
      if (hidden.has(keyOf(game.id))) continue;
      try {
        const roster = await calls.roster(game.id);
        if (!roster.mutedByMe) {
          const members = await calls.members(game.circleId);
          return { game, roster, names: new Map(members.map((member) => [member.userId, member.name])) };
        }
        hidden.add(keyOf(game.id));
      } catch (error) {
        report(error, 'lobby.read'); // another may do
      }
    }
    return null;
  }

  async function refresh(): Promise<void> {
    if (userId === null) return;
    const mine = ++latest;
    try {
      const found = await find();
      if (mine === latest) show(found);
    } catch (error) {
      report(error, 'lobby.read');
    }
  }

  function refreshSoon() {
    clearTimeout(settling);
    settling = setTimeout(refresh, SETTLE_MS);
  }

  function show(next: LiveLobby | null) {
    const shown = lobby.get()?.game;
    lobby.set(next);
    if (next?.game.id === shown?.id && next?.game.startsAt === shown?.startsAt) return;
    clearInterval(ticking);
    overFor = 0;
    if (!next) return;
    void calls.syncClock().then(() => now.set(serverNow()));
    ticking = setInterval(tick, SECOND);
    tick();
  }

  function tick() {
    now.set(serverNow());
    const game = lobby.get()?.game;
    if (!game || game.startsAt === null || now.get() < game.startsAt) return;
    if (overFor++ % ASK_EVERY === 0) void calls.due(game.id).catch(reported('lobby.due')).then(refresh);
  }

  return {
    lobby,
    now,
    refresh,
    /** Puts a lobby away until the app starts anew. */
    dismiss(gameId: string) {
      hidden.add(keyOf(gameId));
      if (lobby.get()?.game.id === gameId) show(null);
      void refresh();
    },
    start(): () => void {
      if (userId === null) return () => {};
      const stop = calls.follow((game) => {
        if (game.status === 'open' || game.id === lobby.get()?.game.id) refreshSoon();
      }, refreshSoon);
      void refresh();
      return () => {
        stop();
        latest++; // what is under way comes too late
        clearTimeout(settling);
        show(null);
      };
    },
  };
}
