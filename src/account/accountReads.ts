import { report } from '@/backend/client/report';
import type { Store } from '@/store';
import type { Profile } from './AuthContext';
import type { Account, AuthState } from './authState';

/** What takes part when the backend tells of an account. */
export type ReadCalls = {
  readAccount(userId: string): Promise<Account>;
  keepAccount(userId: string, account: Account): Promise<void>;
  /** Somebody signed in, or still is at a start: the backend may learn of their phone. */
  register(userId: string): void;
  meet(profile: Profile): void;
};

/** How far the backend has told of the account, and where each event leads. */
const READS = {
  /** Not since this sign-in was last heard of. */
  owed: { heard: 'owed', asked: 'asking', told: 'known', failed: 'owed' },
  asking: { heard: 'owed', asked: 'asking', told: 'known', failed: 'owed' },
  known: { heard: 'owed', asked: 'renewing', told: 'known', failed: 'known' },
  renewing: { heard: 'owed', asked: 'renewing', told: 'known', failed: 'known' },
} as const;

/** Reads profile and setup of whoever is signed in. */
export function createAccountReads(state: Store<AuthState>, world: ReadCalls) {
  let stand: keyof typeof READS = 'owed';
  const go = (event: keyof (typeof READS)['owed']) => void (stand = READS[stand][event]);
  let newest = 0;
  let reading = Promise.resolve();

  function drop() {
    newest++;
    reading = Promise.resolve();
    go('failed');
  }

  /** Reads again. Done when the newest read is there, should another one begin meanwhile. */
  function refresh(): Promise<void> {
    const userId = state.get().session?.user.id;
    if (!userId) return Promise.resolve();
    const mine = ++newest;
    go('asked');
    reading = world.readAccount(userId).then(
      (account) => (mine === newest ? hold(userId, account) : reading),
      (error: unknown) => {
        if (mine !== newest) return reading;
        go('failed');
        report(error, 'auth.profile.read');
        const { read } = state.get();
        if (!read?.ok || !read.profile) state.set({ ...state.get(), read: { userId, ok: false } });
      },
    );
    return reading;
  }

  function hold(userId: string, account: Account) {
    if (state.get().session?.user.id !== userId) return;
    const isFirst = stand === 'owed' || stand === 'asking';
    drop();
    go('told');
    show(userId, account);
    void world.keepAccount(userId, account);
    if (isFirst) world.register(userId);
  }

  function show(userId: string, account: Account) {
    state.set({ ...state.get(), read: { userId, ok: true, ...account } });
    if (account.profile) world.meet(account.profile);
  }

  return {
    refresh,
    hold,
    show,
    drop,
    /** A sign-in was heard of, or has changed. What was asked before may not know of that. */
    heard() {
      drop();
      go('heard');
    },
    /** Reads what isn't known yet. A refreshed token alone is no reason to read again. */
    catchUp() {
      if (stand === 'owed' || stand === 'asking' || !state.get().read?.ok) void refresh();
    },
    isReading: () => stand === 'asking' || stand === 'renewing',
    /** Done when the read that runs now is there, or could not be. */
    settled: () => reading,
  };
}
