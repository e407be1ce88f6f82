import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import { createStore } from '@/store';
import type { readInviteCode } from './inviteCodeData';

export type InviteCode = {
  code: string | null;
  /** When the code ends, in ms by the backend's clock. */
  until: number | null;
  /** Why there is no code. */
  error: string | null;
  /** The first read has not answered yet. */
  loading: boolean;
};

type Calls = {
  read: typeof readInviteCode;
  isInFront(): boolean;
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
  onBackOnline(listener: () => void): () => void;
};

/** The code that lets others ask to join a room, read anew whenever it lapses. Without a room there is none. */
export function createInviteCode(roomId: string | null, { read, ...phone }: Calls) {
  const state = createStore<InviteCode>({ code: null, until: null, error: null, loading: roomId !== null });
  let latest = 0;
  let next: ReturnType<typeof setTimeout> | undefined;
  /** The end for which the next read is set, or was. */
  let end: number | null = null;

  async function reload(): Promise<void> {
    if (roomId === null) return;
    const mine = ++latest;
    try {
      const { code, until } = await read(roomId);
      if (mine !== latest) return; // a slow answer must not bring back an older code
      state.set({ code, until, error: null, loading: false });
      readAtEnd(until);
    } catch (error) {
      report(error, 'invite.code');
      if (mine !== latest) return;
      const sentence = humanError(error, "We couldn't load the invite code. Try again in a moment.");
      state.set({ ...state.get(), error: sentence, loading: false });
    }
  }

  function readAtEnd(until: number | null) {
    if (until === end) return; // the backend has no next code yet, and would be asked every second
    end = until;
    clearTimeout(next);
    if (until === null) return;
    const readNext = () => phone.isInFront() && void reload(); // or else on the return to the app
    next = setTimeout(readNext, Math.max(1000, until - serverNow() + 500));
  }

  const isGood = () => (state.get().until ?? 0) > serverNow();

  return {
    roomId,
    state,
    reload,
    start(): () => void {
      if (roomId === null) return () => {};
      void reload();
      const releases = [
        phone.onBackOnline(() => void reload()),
        phone.onFrontChange((inFront) => {
          if (inFront && !isGood()) void reload();
        }),
      ];
      return () => {
        latest++;
        clearTimeout(next);
        end = null;
        releases.forEach((release) => release());
      };
    },
  };
}
