/*
 * A send passes these files in turn. `queueing` makes an item of what was written or picked, and this list keeps it, tries
 * it and says what becomes of it; `outboxRules` tells when it is due again. `sending` takes one item to the backend: its
 * files by `files/attachments`, or by `files/backgroundUploads` where the phone goes on by itself, then the message.
 * `openChat` holds the list for an open chat. Without one, `sendLeft` comes back for what is left.
 */
import { report } from '@/backend/client/report';
import { AttachRefused } from '@/backend/models/attachments';
import { type ChatOutboxItem, kindOf, settleOutbox } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import { sendState } from '@/backend/models/uploadPart';
import { createListeners } from '@/listeners';
import { createStore, toldLater } from '@/store';
import { createTurns } from '@/turns';
import { afterFailure, dueNow, freshRound, inFlight, isUnreachable, nextWake } from './outboxRules';

const SHORTEST_WAIT_MS = 250;
const PROGRESS_STEP = 0.02;
const LONGEST_STILL_MS = 10_000;

/** What a send tells while it runs. */
export type SendHandlers = {
  /** Changes the item for this attempt and those after it. */
  change(fields: Partial<ChatOutboxItem>): void;
  progress(fraction: number): void;
  /** Settles once all that was picked together with the item and before it is sent or given up. */
  turn(): Promise<void>;
};

export type OutboxCalls = {
  load(): Promise<ChatOutboxItem[]>;
  save(items: readonly ChatOutboxItem[]): Promise<void>;
  hold(onUnsent: (item: ChatOutboxItem) => void): () => void;
  /** Settles when no job is working on the stored list. */
  settled(): Promise<void>;
  isOnline(): boolean | null;
  onBackOnline(callback: () => void): () => void;
  send(item: ChatOutboxItem, memberId: string, handlers: SendHandlers): Promise<Message>;
  /** Takes an upload that outlived its chat one step further. Answers what is left of the item; null when it is sent. */
  finishUpload(item: ChatOutboxItem, memberId: string): Promise<ChatOutboxItem | null>;
  /** Ends those of an item's uploads that the phone would go on with by itself. */
  stopUploads(item: ChatOutboxItem): Promise<void>;
  /** Takes a dropped message back from everybody, should it have arrived. Fails only when the backend can't be asked. */
  takeBack(item: ChatOutboxItem): Promise<void>;
  /** Deletes the phone's own copies of an item's files. */
  dropFiles(item: ChatOutboxItem): Promise<void>;
  /** False once the person has gone whose messages these are. Then nothing is sent or stored any more. */
  isCurrent(): boolean;
};

/** How a pass ended: with everything tried, at an item that failed, or because the backend can't be reached. */
export type PassEnd = 'done' | 'failed' | 'unreachable';

export type Outbox = ReturnType<typeof createOutbox>;

/**
 * What the user has not sent yet in one room. Whoever sends there works on this one list: each open chat, and messaging
 * sync while there is none. From the opening of a chat until nothing is on its way any more, it holds the room.
 */
export function createOutbox(calls: OutboxCalls) {
  const items = toldLater(createStore<readonly ChatOutboxItem[]>([]));
  const sent = createListeners<[message: Message]>();
  const inTurn = createTurns();
  const underWay = new Set<string>();
  const tried = new Set<string>(); // may have arrived, whatever was answered
  const done = new Set<string>(); // sent or dropped here
  let memberId: string | null = null;
  let chats = 0;
  let release: (() => void) | null = null;
  let loading: Promise<void> | null = null;
  let isLoaded = false;
  let timer: ReturnType<typeof setTimeout> | null = null;

  const find = (localId: string) => items.get().find((item) => item.localId === localId);

  function remove(localId: string) {
    done.add(localId);
    set(settleOutbox(items.get(), done));
  }

  function change(localId: string, by: (item: ChatOutboxItem) => ChatOutboxItem) {
    if (find(localId)) set(items.get().map((item) => (item.localId === localId ? by(item) : item)));
  }

  function set(next: readonly ChatOutboxItem[]) {
    if (next === items.get()) return;
    items.set(next);
    save();
  }

  /** What is stored, but not from here. The user may write in two windows of a browser. */
  const othersIn = (stored: readonly ChatOutboxItem[]) =>
    stored.filter(({ localId }) => !done.has(localId) && !find(localId));

  /** Those picked together with an item that are to arrive before it. */
  function ahead({ localId, pick }: ChatOutboxItem) {
    const held = items.get();
    const before = held.slice(
      0,
      held.findIndex((item) => item.localId === localId),
    );
    return before.filter((item) => pick !== undefined && item.pick === pick && !item.refused && !item.discarded);
  }

  async function turnOf(item: ChatOutboxItem) {
    while (ahead(item).some(({ state }) => state === 'sending')) {
      await nextChange();
      if (!calls.isCurrent()) throw new Error('Whoever sent this has gone.');
    }
  }

  /** Or some time later: after a sign-out nothing changes here any more. */
  const nextChange = () =>
    new Promise<void>((resolve) => {
      const stop = items.subscribe(done);
      const timeout = setTimeout(done, LONGEST_STILL_MS);
      function done() {
        stop();
        clearTimeout(timeout);
        resolve();
      }
    });

  /** Nothing is stored before what was left there has been read. */
  function save() {
    if (!isLoaded) return;
    void inTurn(async () => {
      const others = othersIn(await calls.load());
      if (calls.isCurrent()) await calls.save([...others, ...items.get()]);
    });
  }

  async function load() {
    const stored = await inTurn(calls.load);
    const left = othersIn(stored);
    for (const { localId } of left) tried.add(localId);
    isLoaded = true;
    if (stored.length > 0 || items.get().length > 0) set([...left, ...items.get()]);
  }

  /** Starts what is due, and comes back when the next item will be. */
  function run() {
    if (timer) clearTimeout(timer);
    timer = null;
    if (isLoaded && memberId && calls.isCurrent()) {
      const [now, online] = [Date.now(), calls.isOnline()];
      for (const item of dueNow(items.get(), underWay, now, online)) void attempt(item, 'rooms.send').then(run);
      const next = nextWake(items.get(), now);
      if (next !== null && online !== false) timer = setTimeout(run, Math.max(SHORTEST_WAIT_MS, next - now));
    }
    if (release && chats === 0 && underWay.size === 0 && !timer) letGo(release);
  }

  function letGo(free: () => void) {
    release = loading = null;
    isLoaded = false;
    void inTurn(async () => free()); // after the last change is stored
  }

  function startRound() {
    set(freshRound(items.get(), Date.now()));
    run();
  }

  async function attempt(item: ChatOutboxItem, where: string): Promise<PassEnd> {
    const { localId } = item;
    const isDropped = () => !item.discarded && find(localId)?.discarded === true;
    underWay.add(localId);
    tried.add(localId);
    change(localId, inFlight);
    try {
      if (item.discarded) await calls.takeBack(item);
      else await send(item);
      if (calls.isCurrent() && !isDropped()) finish(localId);
      return 'done';
    } catch (error) {
      if (!calls.isCurrent() || isDropped()) return 'done';
      return fail(localId, error, where);
    } finally {
      underWay.delete(localId);
    }
  }

  async function send(item: ChatOutboxItem) {
    const { localId } = item;
    const message = await calls.send(item, memberId ?? '', {
      change: (fields) => change(localId, (held) => (held.discarded ? held : { ...held, ...fields })),
      progress(fraction) {
        const held = find(localId)?.progress;
        if (held !== undefined && fraction < 1 && Math.abs(fraction - held) < PROGRESS_STEP) return;
        items.set(items.get().map((one) => (one.localId === localId ? { ...one, progress: fraction } : one)));
      },
      turn: () => turnOf(item),
    });
    if (calls.isCurrent() && !find(localId)?.discarded) sent.tell(message);
  }

  function finish(localId: string) {
    const item = find(localId);
    remove(localId);
    if (item) void calls.dropFiles(item);
  }

  function fail(localId: string, error: unknown, where: string): PassEnd {
    if (error instanceof AttachRefused) {
      change(localId, (item) => afterFailure({ ...item, refused: error.message }, Date.now(), true));
      return 'done';
    }
    report(error, where);
    const isCut = isUnreachable(error);
    change(localId, (item) => ({ ...afterFailure(item, Date.now(), calls.isOnline()), yields: !isCut }));
    return isCut ? 'unreachable' : 'failed';
  }

  async function finishUpload(item: ChatOutboxItem, member: string): Promise<PassEnd> {
    const { localId } = item;
    underWay.add(localId);
    try {
      const left = await calls.finishUpload(item, member);
      if (!calls.isCurrent() || find(localId)?.discarded) return 'done';
      if (left) change(localId, () => left);
      else finish(localId);
      return 'done';
    } catch (error) {
      report(error, 'messaging.resend.handoff');
      return isUnreachable(error) ? 'unreachable' : 'failed';
    } finally {
      underWay.delete(localId);
    }
  }

  /** Sends for as long as a chat is open, until the returned function is called; what is on its way then still ends. */
  function open(): () => void {
    chats++;
    if (!release) {
      const releases = [calls.hold((item) => add(inFlight(item))), calls.onBackOnline(startRound)];
      release = () => releases.forEach((free) => free());
    }
    loading ??= calls.settled().then(load);
    const ready = loading.then(startRound);
    let isOpen = true;
    return () => {
      if (isOpen) chats--;
      isOpen = false;
      void ready.then(run);
    };
  }

  function add(item: ChatOutboxItem) {
    set([...items.get(), item]);
    if (release) run();
    else open()(); // a file can be ready only after its chat has closed
  }

  return {
    items,
    /** Tells of each message that the backend has confirmed to this phone. */
    onSent: sent.add,
    /** Says by which membership the user sends here. Until then everything waits. */
    join(member: string) {
      memberId = member;
      run();
    },
    open,
    add,
    /** Sends a message again that was given up. */
    retry(localId: string) {
      const item = find(localId);
      if (item?.state !== 'failed' || item.refused) return;
      change(localId, inFlight);
      run();
    },
    discard(localId: string) {
      const item = find(localId);
      if (!item) return;
      void calls.stopUploads(item);
      void calls.dropFiles(item);
      const mayHaveArrived = tried.has(localId) && (!item.refused || item.path !== undefined);
      if (!mayHaveArrived) return remove(localId);
      const { at, path, owner } = item;
      change(localId, () => ({ localId, body: '', at, state: 'sending', discarded: true, path, owner }));
      run();
    },
    /** Drops what turns out to have arrived. */
    settle(hasArrived: (id: string) => boolean) {
      for (const { localId, discarded } of items.get()) if (!discarded && hasArrived(localId)) finish(localId);
    },
    /**
     * Sends what waits while no chat is open, one after the other, up to the first failure. To be run as the room's job.
     * A chat that opens meanwhile goes on by itself.
     */
    async pass(member: string): Promise<PassEnd> {
      memberId = member;
      await (loading ??= load());
      let end: PassEnd = 'done';
      for (const { localId } of items.get()) {
        const item = find(localId);
        if (release || end !== 'done' || !calls.isCurrent()) break;
        if (!item || item.refused) continue;
        if (kindOf(item) === 'text') end = await attempt(item, 'messaging.resend');
        else if (item.parts && !ahead(item).some(({ parts = [] }) => sendState(parts) !== 'failed')) {
          end = await finishUpload(item, member);
        }
      }
      await inTurn(async () => {}); // until it is stored
      if (release) run();
      else {
        loading = null;
        isLoaded = false;
      }
      return end;
    },
  };
}
