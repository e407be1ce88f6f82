import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import { changeLock, clearLock, type LockConfig, readConfig, saveLock } from './lockDevice';
import { COLD, nextSession, type SessionEvent } from './session';

export type LockState = {
  /** The stored lock has been read, whether or not there is one. */
  ready: boolean;
  /** It couldn't be read. The room must stay shut. */
  failed: boolean;
  config: LockConfig | null;
  /** Whether the room has been opened since the app started, and not locked again. */
  unlocked: boolean;
};

type Phone = {
  now(): number;
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
};

/** The couple's lock as all screens share it. */
export function createLockStore({ now, onFrontChange }: Phone) {
  const state = createStore<LockState>({ ready: false, failed: false, config: null, unlocked: false });
  let session = COLD;
  let latest = 0;
  let reading: Promise<void> | null = null;
  let isFollowing = false;

  const change = (part: Partial<LockState>) => state.set({ ...state.get(), ...part });

  function move(event: SessionEvent) {
    session = nextSession(session, event);
    if (session.unlocked !== state.get().unlocked) change({ unlocked: session.unlocked });
  }

  async function read(): Promise<void> {
    const mine = ++latest;
    if (state.get().failed) change({ failed: false });
    try {
      const config = await readConfig();
      if (mine === latest) change({ ready: true, failed: false, config });
    } catch (error) {
      report(error, 'couplesLock.read');
      if (mine !== latest) return;
      reading = null;
      change({ ready: false, failed: true });
    }
  }

  /** What the user has set is newer than what is still being read. */
  function hold(config: LockConfig | null) {
    latest++;
    change({ ready: true, failed: false, config });
  }

  const reload = () => (reading = read());

  return {
    state,
    /** Reads the lock, unless that has been done, and follows the app's way to the background and back. */
    start() {
      if (!isFollowing) {
        isFollowing = true;
        onFrontChange((isInFront) => move({ kind: 'app', state: isInFront ? 'active' : 'background', at: now() }));
      }
      if (!reading) void reload();
    },
    /** Never fails. */
    reload,
    unlockRoom: () => move({ kind: 'unlock' }),
    lockRoom: () => move({ kind: 'lock' }),
    async turnOn(user: string, pin: string, bio: boolean) {
      const config = await saveLock(user, pin, bio);
      move({ kind: 'unlock' }); // first, or the screen would be locked for a moment
      hold(config);
    },
    async change(part: Pick<Partial<LockConfig>, 'bio' | 'endsWith'>) {
      const { config } = state.get();
      if (config) hold(await changeLock(config, part));
    },
    async turnOff() {
      await clearLock();
      hold(null);
    },
    /** Takes away the lock that somebody else has left on this phone, or whose PIN was forgotten. */
    async clearForeign() {
      try {
        await clearLock();
        hold(null);
      } catch (error) {
        report(error, 'couplesLock.foreign');
      }
    },
  };
}
