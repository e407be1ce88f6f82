import { report } from '@/backend/client/report';
import type { isWatching, setWatching } from '@/presence/beacon/movementWatches';
import { createStore } from '@/store';

type MovementAlerts = {
  /** Null while it is not known. */
  on: boolean | null;
  problem: string | null;
};

type Calls = { read: typeof isWatching; set: typeof setWatching };

/** Whether the user hears when one member starts or stops moving. */
export function createMovementAlerts(memberId: string, { read, set }: Calls) {
  const state = createStore<MovementAlerts>({ on: null, problem: null });
  let latest = 0;
  let isSaving = false;

  return {
    state,

    /** Reads them, unless released before the answer comes. */
    start(): () => void {
      const mine = ++latest;
      const show = (alerts: MovementAlerts) => mine === latest && state.set(alerts);
      read(memberId).then(
        (on) => show({ on, problem: null }),
        (error: unknown) => {
          report(error, 'movement.read');
          show({ on: null, problem: "Couldn't check movement alerts. Open this page again." });
        },
      );
      return () => void latest++;
    },

    /** `name` is the member's, to say why it came to nothing. One change is saved at a time. */
    async turn(on: boolean, name: string): Promise<void> {
      if (isSaving) return;
      isSaving = true;
      latest++; // what is still being read is older
      state.set({ on, problem: null });
      try {
        state.set({ on: await set(memberId, on), problem: null });
      } catch (error) {
        report(error, 'movement.set');
        const isOver = error instanceof Error && error.message.includes('not_sharing_exact');
        const problem = isOver
          ? `${name} isn't sharing their exact location here right now.`
          : "That didn't save. Try again.";
        state.set({ on: !on, problem });
      }
      isSaving = false;
    },
  };
}
