import { report } from '@/backend/client/report';
import { markLedgerStale } from '@/rooms/ledger/staleLedgers';
import type { Room } from '@/rooms/room';
import { whileInFront } from '@/rooms/whileInFront';
import { createStore } from '@/store';
import type { LightContextValue } from '../LightContext';
import type { lightCalls } from './lightCalls';

const REFRESH_MS = 60_000;

type Pause = Pick<LightContextValue, 'darkUntil' | 'lettingSignalsThrough'>;
type Actions = Pick<LightContextValue, 'now' | 'setFeeling' | 'goDark' | 'relight'>;

const LIT: Pause = { darkUntil: null, lettingSignalsThrough: false };

/**
 * Whether the signed-in user has paused sharing, and a clock that goes by the backend's. `rooms` answers null while the
 * user's rooms have not been read.
 */
export function createLight(calls: typeof lightCalls, rooms: () => readonly Room[] | null) {
  const pause = createStore(LIT);
  /** How far the backend's clock is ahead of the phone's, in ms. */
  let ahead = 0;
  /** One person's time here. */
  let stay: object | null = null;
  /** Only the answer to the newest read counts, and none whose read began before the user's last change was done. */
  let latest = 0;

  /** An answer that says the same changes nothing, so that nothing is drawn anew for it. */
  function show(next: Pause) {
    const held = pause.get();
    const isSameEnd = held.darkUntil?.getTime() === next.darkUntil?.getTime();
    if (!isSameEnd || held.lettingSignalsThrough !== next.lettingSignalsThrough) pause.set(next);
  }

  async function read() {
    const mine = ++latest;
    const sent = Date.now();
    try {
      const answer = await calls.readPause();
      if (mine !== latest || !answer) return;
      const { endsAt, serverTime, lettingSignalsThrough = pause.get().lettingSignalsThrough } = answer;
      if (serverTime !== undefined) ahead = Math.round(serverTime - (sent + Date.now()) / 2);
      show({ darkUntil: endsAt, lettingSignalsThrough });
    } catch (error) {
      report(error, 'light.dark.read');
    }
  }

  function here(): object {
    if (!stay) throw new Error('Nobody is ready to share anything.');
    return stay;
  }

  async function change(work: () => Promise<Pause>) {
    const mine = here();
    try {
      const changed = await work();
      if (mine !== stay) return;
      latest++;
      show(changed);
      markLedgerStale();
    } catch (error) {
      if (mine === stay) void read(); // it may be done all the same, and only the answer lost
      throw error;
    }
  }

  /** Everybody whom the user shares a room with. */
  async function everybody(): Promise<string[]> {
    const read = (rooms() ?? []).map(({ id }) => calls.roomPeople(id).catch(() => []));
    const others = (await Promise.all(read)).flat().filter(({ isSelf }) => !isSelf);
    return [...new Set(others.map(({ userId }) => userId))];
  }

  const actions: Actions = {
    now: () => new Date(Date.now() + ahead),

    async setFeeling(glow, activity, expiresAt) {
      here();
      const known = rooms();
      if (!known) throw new Error('The rooms to share it with are not known yet.');
      if (known.length === 0) return;
      const memberIds = known.map(({ memberId }) => memberId);
      await calls.writeFeeling(memberIds, { glow, activity, expiresAt });
      markLedgerStale();
    },

    goDark: (until, letCheckInsThrough) =>
      change(async () => {
        const allowed = letCheckInsThrough ? await everybody() : [];
        const endsAt = await calls.goDark(until, allowed);
        return { darkUntil: endsAt ?? until, lettingSignalsThrough: allowed.length > 0 };
      }),

    relight: () => change(() => calls.relight().then(() => LIT)),
  };

  return {
    pause,
    actions,

    /** Follows the pause of somebody who is signed in and ready, until they leave. */
    start(): () => void {
      stay = {};
      void read();
      const release = whileInFront(REFRESH_MS, () => void read());
      return () => {
        release();
        stay = null;
        latest++;
        ahead = 0;
        show(LIT);
      };
    },
  };
}
