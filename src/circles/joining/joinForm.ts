import { humanError } from '@/backend/client/humanError';
import { report, reported } from '@/backend/client/report';
import { config } from '@/platform/device/config';
import type { JoinConsent } from '@/rooms/joinCodes';
import { createStore } from '@/store';
import { refusalLine } from '../joinLines';
import { codeLinkedIn } from '../scannedCode';
import type { JoinPeek, peekJoinCode, requestToJoin, withdrawJoinRequest } from '../joinRequests';

const CODE_LENGTH = 6;

type JoinFormState = {
  code: string;
  /** Where the code leads, once that is known. */
  peek: JoinPeek | null;
  /** The user's open request for that room. */
  requestId: string | null;
  checking: boolean;
  running: 'ask' | 'withdraw' | null;
  /** The room that the user was let into while they waited here. */
  letInto: string | null;
  error: string | null;
  withdrawn: boolean;
};

type Calls = {
  peek: typeof peekJoinCode;
  ask: typeof requestToJoin;
  withdraw: typeof withdrawJoinRequest;
  refreshRooms(): Promise<void>;
  /** Tells of each change of the user's rooms. */
  onRooms(listener: () => void): () => void;
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
  onBackOnline(listener: () => void): () => void;
};

/** What there is of a room's code in a text: the one that a link of ours has, or else its first letters and digits. */
export const roomCodeOf = (text: string): string =>
  (codeLinkedIn(text, config.siteOrigin) ?? text)
    .replace(/[^a-z\d]/gi, '')
    .slice(0, CODE_LENGTH)
    .toUpperCase();

/** The way from a room's code to a request to be let in, and back. */
export function createJoinForm(firstCode: string, calls: Calls) {
  const state = createStore<JoinFormState>({
    code: roomCodeOf(firstCode),
    peek: null,
    requestId: null,
    checking: false,
    running: null,
    letInto: null,
    error: null,
    withdrawn: false,
  });
  const change = (next: Partial<JoinFormState>) => state.set({ ...state.get(), ...next });
  let isStarted = false;
  let hasFailed = false;
  let latest = 0;

  /** Asks where the code leads. */
  async function check(): Promise<void> {
    const mine = ++latest;
    const { code } = state.get();
    const isWhole = isStarted && code.length === CODE_LENGTH;
    hasFailed = false;
    change({ peek: null, requestId: null, checking: isWhole });
    if (!isWhole) return;
    const found = await calls.peek(code).then(outcomeOf, (error: unknown) => {
      report(error, 'join.peek');
      if (mine === latest) hasFailed = true;
      return { error: humanError(error, "We couldn't check that code. Nothing was sent. Try again.") };
    });
    if (mine === latest) change({ checking: false, ...found }); // or another code stands there by now
  }

  /** Asks how an open request stands. The page stays as it is while it is open; after a refusal they may ask again. */
  async function lookAgain(): Promise<void> {
    const { code, requestId, running } = state.get();
    if (requestId === null || running) return;
    const mine = latest;
    const found = await calls.peek(code).catch(reported('join.wait'));
    const now = state.get();
    if (mine !== latest || !found?.ok || now.running || now.requestId !== requestId) return;
    const { standing, circle } = found.peek;
    if (standing === 'already') change({ letInto: circle });
    else if (standing !== 'asked') change({ peek: null, requestId: null, ...outcomeOf(found) });
  }

  /** Runs one thing at a time. */
  async function run(running: 'ask' | 'withdraw', work: () => Promise<void>, where: string, line: string) {
    if (state.get().running) return;
    change({ running, error: null });
    try {
      await work();
    } catch (error) {
      report(error, where);
      change({ error: humanError(error, line) });
    }
    change({ running: null });
  }

  return {
    state,

    type(text: string): void {
      if (state.get().running) return; // its answer is for the code that stands there
      change({ code: roomCodeOf(text), error: null, withdrawn: false });
      void check();
    },

    ask(consent: JoinConsent): Promise<void> {
      const work = async () => {
        const { code, peek } = state.get();
        if (!peek) return;
        const answer = await calls.ask(code, consent);
        if (!answer.ok) change({ peek: null, error: refusalLine(answer.why, peek.kind) });
        else if (answer.outcome === 'requested') change({ requestId: answer.requestId });
        else change({ peek: { ...peek, standing: 'already', circle: answer.circle } });
      };
      return run('ask', work, 'join.ask', "We couldn't send that request. Nothing was sent. Try again.");
    },

    /** Answers false when the user was let in meanwhile, and the code can no longer tell them where. */
    async withdraw(): Promise<boolean> {
      let isLost = false;
      const work = async () => {
        const { requestId } = state.get();
        if (requestId === null) return;
        if (await calls.withdraw(requestId)) {
          change({ code: '', peek: null, requestId: null, withdrawn: true });
          return;
        }
        await calls.refreshRooms();
        await check();
        isLost = isStarted && state.get().peek?.standing !== 'already';
      };
      const line = "That didn't go through. Your request is still there. Try again.";
      await run('withdraw', work, 'join.withdraw', line);
      return !isLost;
    },

    /** From now on codes are looked up. */
    start(): () => void {
      const again = () => void (hasFailed ? check() : lookAgain());
      isStarted = true;
      void check();
      const releases = [
        calls.onBackOnline(again),
        calls.onFrontChange((inFront) => inFront && again()),
        calls.onRooms(() => void lookAgain()),
      ];
      return () => {
        isStarted = false;
        latest++;
        releases.forEach((release) => release());
      };
    },
  };
}

/** What the form shows of an answer. A room that the user can't join stays out of it. */
function outcomeOf(answer: Awaited<ReturnType<typeof peekJoinCode>>): Partial<JoinFormState> {
  if (!answer.ok) return { error: answer.message };
  const { standing, kind, requestId } = answer.peek;
  if (standing === 'full' || standing === 'in_a_couple' || standing === 'not_accepted') {
    return { error: refusalLine(standing, kind) };
  }
  return { peek: answer.peek, requestId: standing === 'asked' ? requestId : null, error: null };
}
