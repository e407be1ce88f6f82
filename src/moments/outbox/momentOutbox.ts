import { report, reported } from '@/backend/client/report';
import { uuid } from '@/platform/kept/random';
import { createStore } from '@/store';
import { createTurns } from '@/turns';
import type { MomentShare } from './MomentOutboxContext';
import type { MomentOutboxItem } from './momentOutboxItem';
import { nextDue, newItem, retryLater, retryNow, wakeAt } from './outboxRules';
import { type MomentCalls, SendEnded, sendMoment } from './sendMoment';

const PROGRESS_STEP = 0.05;

type Options = {
  owner: string | null;
  /** False once somebody else has taken over the phone, or nobody. Then nothing is sent or stored any more. */
  isCurrent: () => boolean;
};

export type OutboxCalls = MomentCalls & {
  /** What is left of the owner's stored queue. */
  load(owner: string): Promise<MomentOutboxItem[]>;
  save(items: readonly MomentOutboxItem[]): Promise<void>;
};

/** One person's moments on their way. They go one at a time, however often they have to be tried. */
export function createMomentOutbox(calls: OutboxCalls, { owner, isCurrent }: Options) {
  const items = createStore<readonly MomentOutboxItem[]>([]);
  const live = createStore<ReadonlyMap<string, number>>(new Map());
  const posted = createStore(0);
  const inTurn = createTurns();
  const removed = new Set<string>();
  let isStarted = false;
  let isAsked = false;
  let isRead = false;
  let isBusy = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const find = (localId: string) => items.get().find((item) => item.localId === localId);

  /** What is stored, but not from here. The user may share in two windows of a browser. */
  const othersIn = (stored: readonly MomentOutboxItem[]) =>
    stored.filter(({ localId }) => !removed.has(localId) && !find(localId));

  /** Answers whether the change has been stored. Nothing is before what was left there has been read. */
  function set(next: readonly MomentOutboxItem[]): Promise<boolean> {
    if (!isCurrent()) return Promise.resolve(false);
    items.set(next);
    return inTurn(async () => {
      if (!isRead) await read();
      if (!isRead || !owner) return false;
      const others = othersIn(await calls.load(owner).catch(() => []));
      if (!isCurrent()) return false;
      await calls.save([...others, ...items.get()]);
      return true;
    }).catch((error: unknown) => {
      report(error, 'moments.outbox.save');
      return false;
    });
  }

  async function read() {
    if (!owner) return;
    const stored = await calls.load(owner);
    if (!isCurrent()) return;
    isRead = true;
    const left = othersIn(stored);
    if (left.length === 0) return;
    items.set([...left, ...items.get()]);
    run();
  }

  const change = (localId: string, by: (item: MomentOutboxItem) => MomentOutboxItem): Promise<boolean> =>
    set(items.get().map((item) => (item.localId === localId ? by(item) : item)));

  /** Deletes a file when no moment needs it any more. */
  async function release(uri: string | undefined) {
    if (uri && isCurrent() && !items.get().some((item) => item.uri === uri)) await calls.drop(uri);
  }

  /** The file goes last: the app may be ended before the queue is stored, which then still names it. */
  function remove({ localId, uri }: MomentOutboxItem) {
    removed.add(localId);
    void set(items.get().filter((item) => item.localId !== localId)).then(() => release(uri));
  }

  function showProgress(localId: string, fraction: number | null) {
    const last = live.get().get(localId);
    if (fraction !== null && last !== undefined && fraction < 1 && Math.abs(fraction - last) < PROGRESS_STEP) return;
    const next = new Map(live.get());
    if (fraction === null) next.delete(localId);
    else next.set(localId, fraction);
    live.set(next);
  }

  function run() {
    clearTimeout(timer);
    if (!isStarted || !isAsked || isBusy || !isCurrent()) return;
    const now = Date.now();
    const item = nextDue(items.get(), now);
    if (item) return void send(item.localId);
    const next = wakeAt(items.get());
    if (next !== null) timer = setTimeout(run, Math.max(0, next - now));
  }

  async function send(localId: string) {
    isBusy = true;
    void change(localId, (item) => ({ ...item, state: 'sending', why: undefined }));
    showProgress(localId, 0);
    try {
      await sendMoment(calls, {
        get: () => find(localId),
        change: (fields) => change(localId, (item) => ({ ...item, ...fields })),
        progress: (fraction) => showProgress(localId, fraction),
        replaceFile: (from, to) =>
          set(items.get().map((item) => (item.uri === from ? { ...item, uri: to, prepared: true } : item))),
        release,
        isCurrent,
      });
      finish(localId);
    } catch (error) {
      if (isCurrent()) fail(localId, error);
    }
    showProgress(localId, null);
    isBusy = false;
    run();
  }

  function finish(localId: string) {
    const item = find(localId);
    if (!isCurrent() || !item) return;
    remove(item);
    posted.set(posted.get() + 1);
  }

  function fail(localId: string, error: unknown) {
    if (!(error instanceof SendEnded)) {
      report(error, 'moments.outbox.step');
      return void change(localId, (item) => retryLater(item, Date.now()));
    }
    report(error, 'moments.outbox.stuck');
    const uri = find(localId)?.uri;
    const isRefused = error.state === 'refused';
    void change(localId, (item) => ({
      ...item,
      state: error.state,
      why: error.message,
      ...(isRefused && { uri: undefined }),
    })).then(() => (isRefused ? release(uri) : undefined));
  }

  /** Makes everything due that waits for its next attempt, and reads what could not be read before. */
  function hurry() {
    const now = Date.now();
    if (!isRead || items.get().some(({ state, nextAt }) => state === 'waiting' && nextAt > now)) {
      void set(items.get().map((item) => (item.state === 'waiting' ? { ...item, nextAt: now } : item)));
    }
    run();
  }

  /** Takes back what was uploaded of a dropped moment, unless it is up. */
  async function takeBack({ localId, path }: MomentOutboxItem) {
    const isUp = await calls.isUp(localId).catch(() => null);
    if (!isCurrent()) return;
    if (isUp) posted.set(posted.get() + 1);
    if (isUp === false && path) await calls.removeUpload(path);
  }

  return {
    items,
    live,
    posted,
    share({ targets, ...moment }: MomentShare) {
      if (!owner || targets.length === 0) return;
      const now = Date.now();
      const shared = targets.map((target) => newItem({ ...moment, ...target, localId: uuid(), owner }, now));
      void set([...items.get(), ...shared]);
      run();
    },
    retry(localId: string) {
      void change(localId, (item) => retryNow(item, Date.now()));
      run();
    },
    discard(localId: string) {
      const item = find(localId);
      if (!item || item.state === 'sending') return;
      remove(item);
      void takeBack(item);
    },
    hurry,
    /** Sends from now on. Answers what ends it. */
    start() {
      isStarted = true;
      if (isAsked) run();
      else {
        void inTurn(() => (isRead ? Promise.resolve() : read()))
          .catch(reported('moments.outbox.load'))
          .then(() => {
            isAsked = true;
            run();
          });
      }
      return () => {
        isStarted = false;
        clearTimeout(timer);
      };
    },
  };
}
