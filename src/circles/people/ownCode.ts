/*
 * Holds the user's code with the last error and status, and keeps it right when reads and changes
 * overlap. A read fills in the code, a change replaces it, and a failed change reads it again. A
 * count of changes ties them together: it tells a read whether its answer is out of date. Start
 * has to be called for the first read and for the later tries, and what it returns ends the
 * listening.
 */
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import type { myCode, setMyCode, shuffleMyCode } from '@/rooms/people/connections';

type OwnCode = {
  /** Null until it is known. */
  code: string | null;
  error: string | null;
  status: string | null;
};

type Calls = {
  read: typeof myCode;
  set: typeof setMyCode;
  shuffle: typeof shuffleMyCode;
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
  onBackOnline(listener: () => void): () => void;
};

const CHANGED = 'Code changed. Your old code no longer works.';

/** The user's own code, which they can change. Both ways to change it answer whether it did. */
export function createOwnCode(calls: Calls) {
  const state = createStore<OwnCode>({ code: null, error: null, status: null });
  // Merges into the state of this moment, so an answer to one call leaves the other fields as they
  // are.
  const show = (news: Partial<OwnCode>) => state.set({ ...state.get(), ...news });
  let changes = 0;

  async function read(): Promise<void> {
    // If this is 0 and a save succeeds while the read is under way, the count is 1 when the answer
    // comes, and the answer is dropped.
    const before = changes;
    try {
      const code = await calls.read();
      if (before === changes) show({ code }); // or it is the one from before
    } catch (error) {
      report(error, 'people.code');
    }
  }

  function changeTo(code: string): true {
    changes++;
    show({ code, status: CHANGED });
    return true;
  }

  // The error stays up while the code is read again, since a read touches only the code.
  function fail(error: string): false {
    show({ error });
    void read(); // the answer alone may have been lost
    return false;
  }

  return {
    state,
    clearError: () => show({ error: null }),

    async save(wanted: string): Promise<boolean> {
      show({ error: null, status: null });
      const stored = await calls.set(wanted);
      return stored.ok ? changeTo(stored.code) : fail(stored.message);
    },

    async shuffle(): Promise<boolean> {
      show({ error: null, status: null });
      try {
        return changeTo(await calls.shuffle());
      } catch (error) {
        report(error, 'people.shuffle');
        return fail("That didn't work. Your code hasn't changed. Try again.");
      }
    },

    start(): () => void {
      // Used for the start and for both listeners. Once the code is known it does nothing, so
      // returning to the front costs no call.
      const readMissing = () => {
        if (state.get().code === null) void read();
      };
      readMissing();
      const releases = [calls.onBackOnline(readMissing), calls.onFrontChange((inFront) => inFront && readMissing())];
      return () => releases.forEach((release) => release());
    },
  };
}
