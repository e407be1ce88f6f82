import { report, reported } from '@/backend/client/report';
import type { AccentKey } from '@/design/tokens/accents';
import { onFrontChange } from '@/platform/background/foreground';
import type { RoomPerson } from '@/rooms/room';
import { createStore } from '@/store';
import type { CouplePhase } from './CoupleContext';

const WAITING_MS = 15_000;

export type CoupleCalls = {
  members(roomId: string): Promise<RoomPerson[]>;
  /** Who was there when the phone last knew: without a network the room opens to them. */
  kept(roomId: string): Promise<RoomPerson[]>;
  accent(roomId: string): Promise<AccentKey | null>;
  onAccent(roomId: string, listener: (accent: AccentKey | null) => void): () => void;
  /** Hears that somebody has come or gone. */
  onMembers(listener: () => void): () => void;
  /** The user is no longer in the room: the list of rooms is out of date. */
  onGone(): void;
};

type Held = { members: RoomPerson[] | null; error: Error | null; accent: AccentKey | null };

/** Who is in a couple's room, as last read, and its colour. Until both are there, it is asked again and again. */
export function createCoupleRoom(roomId: string | null, calls: CoupleCalls) {
  const state = createStore<Held>({ members: null, error: null, accent: null });
  let latest = 0;
  let stopWaiting: (() => void) | null = null;

  /** Polls for as long as somebody may still come. */
  function wait() {
    const waits = state.get().error !== null || phaseOf(state.get()) === 'waiting';
    if (waits === Boolean(stopWaiting)) return;
    if (stopWaiting) {
      stopWaiting();
      stopWaiting = null;
      return;
    }
    const beat = setInterval(() => void reload(), WAITING_MS);
    const releases = [onFrontChange((inFront) => inFront && void reload()), calls.onMembers(() => void reload())];
    stopWaiting = () => {
      clearInterval(beat);
      for (const release of releases) release();
    };
  }

  async function reload(): Promise<void> {
    if (!roomId) return;
    const mine = ++latest;
    try {
      const members = await calls.members(roomId);
      if (mine !== latest) return;
      state.set({ ...state.get(), members, error: null });
      if (!members.some(({ isSelf }) => isSelf)) calls.onGone();
    } catch (error) {
      report(error, 'couple.members');
      if (mine !== latest) return;
      state.set({ ...state.get(), error: error instanceof Error ? error : new Error('members') });
    }
    wait();
  }

  return {
    roomId,
    state,
    reload,
    start(): () => void {
      if (!roomId) return () => {};
      let isOver = false;
      let isTold = false;
      const take = (accent: AccentKey | null) => void (isOver || state.set({ ...state.get(), accent }));
      void reload();
      void calls.kept(roomId).then((members) => {
        const isNews = !isOver && !state.get().members && phaseOf({ members, error: null }) === 'paired';
        if (isNews) state.set({ ...state.get(), members });
      });
      // a change that was told meanwhile is newer than the answer
      calls.accent(roomId).then((accent) => void (isTold || take(accent)), reported('couple.accent'));
      const release = calls.onAccent(roomId, (accent) => {
        isTold = true;
        take(accent);
      });
      return () => {
        isOver = true;
        latest++;
        release();
        stopWaiting?.();
        stopWaiting = null;
      };
    },
  };
}

/** The phase of a room that there is. */
export function phaseOf({ members, error }: Pick<Held, 'members' | 'error'>): CouplePhase {
  if (!members) return error ? 'error' : 'loading';
  return members.some(({ isSelf }) => !isSelf) ? 'paired' : 'waiting';
}
