import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { backoffMs } from '@/backoff';
import { createStore } from '@/store';
import type { onSecret } from './service/secretBackend';
import type { Partner, Sending, SecretService, SecretStatus, TimerDraft } from './service/secretService';
import { SECRET_MAX_CHARS, type SecretTimer, isTimer } from './session/payload';
import type { SecretLine } from './store/secretHistory';

/** Whoever comes first sees within this time that the other one has come too. */
const ASK_AGAIN_MS = 5_000;

type SecretChatState = {
  /** Null until the chat has been made ready once. */
  status: SecretStatus | null;
  /** The oldest first; null until they have been read. */
  lines: readonly SecretLine[] | null;
  /** What had waited until somebody opened the chat is there. More is news. */
  isCaughtUp: boolean;
  timer: SecretTimer;
  /** What is unsent without it has failed. */
  isSending: boolean;
  error: string | null;
  isMoving: boolean;
};

type Tools = { service: SecretService; listen: typeof onSecret; onBackOnline: (callback: () => void) => () => void };
type Place = { me: string; room: string; partner: Partner };

/** The secret chat as its screen shows it. */
export function createSecretChat({ service, listen, onBackOnline }: Tools, { me, room, partner }: Place) {
  const state = createStore<SecretChatState>({
    status: null,
    lines: null,
    isCaughtUp: false,
    timer: 0,
    isSending: false,
    error: null,
    isMoving: false,
  });
  const put = (change: Partial<SecretChatState>) => state.set({ ...state.get(), ...change });
  let unsentTimer: TimerDraft | null = null;
  let sends = 0;
  let isSeen = false;
  let latest = 0;
  let loading: Promise<void> | null = null;
  let isStale = false;
  /** What the last load or text said when it failed. */
  let failure: string | null = null;
  let failures = 0;
  let isReadingOlder = false;
  let stopListening: (() => void) | null = null;
  let expiry: ReturnType<typeof setTimeout> | undefined;
  let asking: ReturnType<typeof setTimeout> | undefined;

  /** Does something, and says what went wrong. */
  async function attempt(where: string, sentence: string, work: () => Promise<void>): Promise<boolean> {
    try {
      await work();
      return true;
    } catch (error) {
      report(error, where);
      put({ error: humanError(error, sentence) });
      return false;
    }
  }

  /** Starts the timers of what the partner wrote, once somebody sees it. */
  async function started(lines: readonly SecretLine[]): Promise<readonly SecretLine[]> {
    const waits = ({ who, ttl, expiresAt }: SecretLine) => who === 'them' && ttl > 0 && expiresAt === null;
    const ids = lines.filter(waits).map(({ id }) => id);
    if (!isSeen || ids.length === 0) return lines;
    const now = Date.now();
    await service.shown(me, room, ids);
    return lines.map((line) => (waits(line) ? { ...line, expiresAt: now + line.ttl * 1000 } : line));
  }

  async function reload() {
    const mine = ++latest;
    const { lines: newest, timer } = await service.readChat(me, room);
    const lines = await started(newest);
    if (mine !== latest) return;
    put({ lines: withOlder(state.get().lines ?? [], lines), timer: isTimer(timer) ? timer : 0 });
    awaitExpiry();
  }

  /** Takes each line away when its time is over, here and from the history. */
  function awaitExpiry() {
    clearTimeout(expiry);
    const ends = (state.get().lines ?? []).flatMap(({ expiresAt }) => expiresAt ?? []);
    if (!isSeen || ends.length === 0) return;
    expiry = setTimeout(
      () => {
        put({ lines: (state.get().lines ?? []).filter(isLeft) });
        void attempt('secret.load', NOT_LOADED, reload);
      },
      Math.max(Math.min(...ends) - Date.now(), 0),
    );
  }

  async function whileSending<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    put({ isSending: (sends += 1) > 0 });
    const answer = await work();
    put({ isSending: (sends -= 1) > 0 });
    return answer;
  }

  async function sendWritten(isAsked: boolean): Promise<Sending | 'failed'> {
    let sending = 'failed' as Sending | 'failed';
    await attempt('secret.send', NOT_SENT, async () => {
      sending = await service.sendWritten(me, room, partner, isAsked);
    });
    await attempt('secret.load', NOT_LOADED, reload);
    return sending;
  }

  /** Sends what is written because somebody wants it. What fails goes out with a later load. */
  const send = (isAsked: boolean): Promise<boolean> =>
    whileSending(async () => {
      const sending = await sendWritten(isAsked);
      if (sending === 'held') await load();
      if (sending === 'failed') {
        failure = state.get().error;
        failures += 1;
        loadLater();
      }
      return sending === 'sent';
    });

  /** Nothing may tell that it would work again. */
  function loadLater() {
    if (!isSeen) return;
    clearTimeout(asking);
    asking = setTimeout(() => void load(), backoffMs(failures));
  }

  function follow(isReady: boolean) {
    if (isReady && isSeen) stopListening ??= listen(room, () => void load());
    else {
      stopListening?.();
      stopListening = null;
    }
  }

  async function loadOnce() {
    const status = await service.prepare(me, room, partner);
    put({ status });
    follow(status.kind === 'ready');
    clearTimeout(asking);
    if (status.kind === 'waiting' && isSeen) asking = setTimeout(() => void load(), ASK_AGAIN_MS);
    // A partner who has signed out may have written before.
    if (status.kind !== 'elsewhere' && !(await service.receive(me, room, partner))) isStale = true;
    await reload();
  }

  /** What was written and isn't out goes with each load. Answers false when it still can't. */
  async function sendLeft(): Promise<boolean> {
    const { status, lines } = state.get();
    if (status?.kind !== 'ready' || !lines?.some(({ isUnsent }) => isUnsent)) return true;
    return (await sendWritten(false)) !== 'failed';
  }

  /** Makes the chat ready, and takes what waits. What comes while it runs is taken after that, all at once. */
  function load(): Promise<void> {
    isStale = true;
    loading ??= whileSending(async () => {
      while (isStale) {
        isStale = false;
        const isLoaded = (await attempt('secret.load', NOT_LOADED, loadOnce)) && (await sendLeft());
        if (isLoaded && failure === state.get().error) put({ error: null });
        failure = isLoaded ? null : state.get().error;
        failures = isLoaded ? 0 : failures + 1;
      }
      if (failure === null && !state.get().isCaughtUp) put({ isCaughtUp: true });
      loading = null;
      if (failures > 0) loadLater();
    });
    return loading;
  }

  /** What is on the phone shows without a network, and goes in its time. */
  async function open() {
    if (await attempt('secret.load', NOT_LOADED, reload)) await load();
  }

  return {
    state,

    /** Keeps the chat up to date for as long as somebody sees it. Answers the release. */
    start() {
      isSeen = true;
      put({ isCaughtUp: false });
      void whileSending(open);
      const release = onBackOnline(() => void load());
      return () => {
        release();
        isSeen = false;
        follow(false);
        clearTimeout(expiry);
        clearTimeout(asking);
      };
    },

    /**
     * Shows a text at once, and sends it; `onSent` runs when it is out. Answers false when the phone couldn't even keep it:
     * then it belongs back where it was written.
     */
    write: (text: string, onSent = () => {}): Promise<boolean> =>
      whileSending(async () => {
        const { timer } = state.get();
        put({ error: null });
        const isKept = await attempt('secret.send', NOT_SENT, async () => {
          await service.write(me, room, { text: text.slice(0, SECRET_MAX_CHARS), ttl: timer });
          await reload();
        });
        if (isKept) void send(false).then((isSent) => isSent && onSent());
        return isKept;
      }),

    /** Sends once more what didn't go out, also to another key that the partner has by now. */
    async sendAgain() {
      put({ error: null });
      await send(true);
    },

    async pickTimer(timer: SecretTimer) {
      if (timer === state.get().timer) return;
      put({ error: null });
      await attempt('secret.timer', "The timer didn't change. Check your connection and try again.", async () => {
        if (unsentTimer?.ttl !== timer) unsentTimer = { ttl: timer };
        const sending = await service.setTimer(me, room, partner, unsentTimer);
        unsentTimer = null;
        await (sending === 'sent' ? reload() : load());
      });
    },

    async moveHere() {
      put({ isMoving: true, error: null });
      const sentence = "Secret chat didn't move to this phone. Nothing changed. Try again.";
      if (await attempt('secret.move', sentence, () => service.moveHere(me))) await load();
      put({ isMoving: false });
    },

    /** Reads on before the oldest line. */
    async readOlder() {
      const first = state.get().lines?.[0];
      if (!first || isReadingOlder) return;
      isReadingOlder = true;
      await attempt('secret.load', NOT_LOADED, async () => {
        const older = await started((await service.readChat(me, room, first)).lines);
        const lines = state.get().lines ?? [];
        if (older.length === 0 || lines[0]?.id !== first.id) return;
        put({ lines: [...older, ...lines] });
        awaitExpiry();
      });
      isReadingOlder = false;
    },
  };
}

const NOT_SENT = "Your message didn't send. Check your connection and try again.";
const NOT_LOADED = "Your secret chat didn't load. Check your connection and try again.";

const isLeft = ({ expiresAt }: SecretLine) => expiresAt === null || expiresAt > Date.now();

/** The newest lines after the older ones that were there, unless more have come than are read at once. */
function withOlder(known: readonly SecretLine[], newest: readonly SecretLine[]): readonly SecretLine[] {
  const meets = known.findIndex(({ id }) => id === newest[0]?.id);
  return meets > 0 ? [...known.slice(0, meets).filter(isLeft), ...newest] : newest;
}
