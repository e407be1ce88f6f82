import { report, reported } from '@/backend/client/report';
import { mayHaveOlder } from '@/backend/models/cursor';
import { type Message, type ToldMessage, wholeMessage } from '@/backend/models/message';
import { catchUpFrom } from '@/backend/models/messageOrder';
import { timeOf } from '@/backend/models/time';
import { createStore } from '@/store';
import type { RoomPerson } from '../room';
import { createKeptThread } from './keptThread';
import { createQuestions } from './questions';
import type { ThreadCalls } from './threadCalls';
import type { ThreadState } from './threadState';
import { createWindow } from './threadWindow';

const TICK_MS = 8_000;
const TICKS_TO_CATCH_UP = 4;
/** A deletion counts from when it began, and is seen when it is done. */
const SLOWEST_DELETION_MS = 10_000;
const EXPIRY_DELAY_MS = 250;
const LONGEST_TIMER_MS = 2_147_000_000;
const BEGINNING = '1970-01-01T00:00:00Z';

type Release = () => void;

type Reading = Pick<
  ThreadState,
  'messages' | 'people' | 'loading' | 'error' | 'hasOlder' | 'loadingOlder' | 'receipts' | 'served'
>;

const NOTHING_READ: Reading = {
  messages: [],
  people: [],
  loading: true,
  error: null,
  hasOlder: false,
  loadingOlder: false,
  receipts: [],
  served: false,
};

/**
 * The reading half of an open chat. It comes to show what the backend holds, without a hole, however late, doubled or out
 * of order answers and feed arrive.
 */
export function createThread(roomId: string, calls: ThreadCalls) {
  const state = createStore(NOTHING_READ);
  const window = createWindow();
  const kept = createKeptThread(roomId, calls);
  const questions = createQuestions();
  const met = new Set<string>(); // members whose names have been asked for
  let isOpen = false;
  let completeTo = BEGINNING; // every message up to then is here
  let unchangedTo = BEGINNING; // and up to then none of them has been taken back unnoticed
  let isBehind = false; // what is here may have changed unnoticed
  let isAsked = false;
  let isCatchingUp = false;
  let isReadingReceipts = false;
  let others: string | null = null; // who else was in the room when last asked, by their ids
  let expiryTimer: ReturnType<typeof setTimeout> | undefined;

  function show(fields: Partial<Reading> = {}) {
    const held = state.get();
    const served = fields.served ?? held.served;
    const next = { ...held, ...fields, messages: window.get(), hasOlder: served && window.edge() !== null };
    const names = Object.keys(next) as (keyof Reading)[];
    if (names.some((name) => next[name] !== held[name])) state.set(next);
    clearTimeout(expiryTimer);
    const wait = window.nextExpiry() - Date.now() + EXPIRY_DELAY_MS;
    if (isOpen && wait < Infinity) expiryTimer = setTimeout(expire, Math.min(Math.max(wait, 0), LONGEST_TIMER_MS));
  }

  function expire() {
    kept.dropFiles(window.expire(Date.now()));
    show();
  }

  function tell(change: () => void) {
    questions.tell(change);
    show();
  }

  async function ask<T>(question: () => Promise<T>, answered: (answer: T) => void) {
    await questions.ask(question, (answer) => isOpen && answered(answer));
    show();
  }

  function take(messages: readonly Message[]): Message[] {
    const changed = window.take(messages);
    kept.add(changed, window.get());
    kept.dropFiles(deletedIn(changed));
    return changed;
  }

  function drop(gone: readonly string[]) {
    if (gone.length === 0) return;
    window.drop(gone);
    kept.dropFiles(gone);
    kept.replace(window.get());
  }

  async function showKept() {
    const { messages, people } = await kept.read();
    if (!isOpen || state.get().served || messages.length === 0) return;
    window.endAt(messages);
    window.take(messages.filter(({ id }) => !window.has(id)));
    show({ people, loading: false, error: null });
  }

  /** Puts the backend's newest page in the place of what the phone had kept. */
  async function load() {
    const read = () => Promise.all([calls.listMessages(roomId), calls.roomPeople(roomId), calls.readCleared(roomId)]);
    await ask(read, ([page, people, clearedBefore]) => {
      const isFull = mayHaveOlder(page.length);
      const gone = window.missingFrom(page, isFull); // from the backend too, unlike what is only older than the page
      window.clear(clearedBefore);
      window.drop(window.missingFrom(page, false));
      window.endAt(isFull ? page : []);
      kept.dropFiles([...gone, ...deletedIn(window.take(page))]);
      completeTo = unchangedTo = catchUpFrom(page) ?? BEGINNING;
      kept.replace(window.get());
      setPeople(people);
      show({ served: true, loading: false, error: null });
    });
  }

  async function loadFailed(error: unknown, keptShown: Promise<void>) {
    report(error, 'rooms.thread');
    await keptShown;
    if (!isOpen) return;
    const isEmpty = window.get().length === 0;
    show({ loading: false, error: isEmpty ? "We couldn't load this chat. Try again." : null });
  }

  function setPeople(people: RoomPerson[]) {
    for (const { memberId } of people) met.add(memberId);
    kept.savePeople(people);
    show({ people });
  }

  /** Reads the people again when somebody new has written. */
  function meet(messages: readonly ToldMessage[]) {
    const strangers = messages.flatMap(({ senderMemberId: id }) => (id && !met.has(id) ? [id] : []));
    if (strangers.length === 0 || !state.get().served) return;
    for (const id of strangers) met.add(id);
    readPeople().catch(reported('rooms.thread.people'));
  }

  async function readPeople() {
    const people = await calls.roomPeople(roomId);
    if (!isOpen || people.length === 0) return; // whoever is out of the room is told of nobody
    const gone = state.get().people.filter(({ memberId }) => !people.some((person) => person.memberId === memberId));
    setPeople(people);
    if (gone.length > 0) show({ people: [...people, ...gone.map((person) => ({ ...person, hasGone: true }))] });
  }

  const isFromOthers = ({ senderUserId }: ToldMessage) => senderUserId !== null && senderUserId !== kept.owner;

  /** Reads on until nothing is new. */
  async function readNew() {
    const found: Message[] = [];
    let from: string;
    do {
      from = completeTo;
      await ask(
        () => calls.listMessagesSince(roomId, from),
        (messages) => {
          found.push(...messages);
          take(messages);
          completeTo = catchUpFrom(messages) ?? completeTo;
        },
      );
    } while (completeTo !== from && isOpen);
    meet(found);
    if (found.some(isFromOthers)) void calls.markDelivered(roomId); // also of known ones: the last mark may be lost
  }

  /** Finds what has changed or gone of the messages that are here: among the newest anything, of the others deletions. */
  async function readChanges() {
    const since = new Date(timeOf(unchangedTo) - SLOWEST_DELETION_MS).toISOString();
    const read = () => Promise.all([calls.listMessages(roomId), calls.listDeletedSince(roomId, since)]);
    await ask(read, ([page, deleted]) => {
      drop(window.missingFrom(page, mayHaveOlder(page.length)));
      take([...page, ...deleted.filter(({ id }) => window.has(id))]);
      unchangedTo = completeTo;
    });
  }

  async function readReceipts() {
    if (isReadingReceipts) return;
    isReadingReceipts = true;
    try {
      const receipts = await calls.roomReceipts(roomId);
      if (isOpen && JSON.stringify(receipts) !== JSON.stringify(state.get().receipts)) show({ receipts });
      const present = receipts.map(({ userId }) => userId).join();
      if (isOpen && others !== null && present !== others) await readPeople(); // somebody has come or gone
      if (isOpen) others = present;
    } catch (error) {
      report(error, 'rooms.thread.receipts');
    }
    isReadingReceipts = false;
  }

  /** One runs at a time; whatever asks meanwhile is answered by one more. */
  async function catchUp(keptShown: Promise<void>) {
    isAsked = true;
    if (isCatchingUp) return;
    isCatchingUp = true;
    while (isAsked && isOpen) {
      isAsked = false;
      const wasBehind = isBehind;
      isBehind = false;
      try {
        await questions.inTurn(async () => {
          if (!state.get().served) return load();
          await readNew();
          if (wasBehind) await readChanges();
          void readReceipts(); // of what has just come, too
        });
      } catch (error) {
        isBehind ||= wasBehind;
        if (state.get().served) report(error, 'rooms.thread.catchUp');
        else await loadFailed(error, keptShown);
      }
    }
    isCatchingUp = false;
  }

  return {
    state,

    /** Reads and follows the room until the returned function is called. */
    start(): Release {
      isOpen = true;
      const keptShown = showKept();
      const readOn = () => void catchUp(keptShown);
      const afterGap = () => {
        isBehind = true;
        readOn();
      };
      afterGap(); // which there is when it starts again
      void readReceipts();

      let ticks = 0;
      const timer = setInterval(() => {
        if (!calls.isInFront() || calls.isOnline() === false) return;
        void readReceipts();
        if (++ticks % TICKS_TO_CATCH_UP === 0) readOn();
      }, TICK_MS);

      function hear(message: ToldMessage) {
        tell(() => void take([wholeMessage(message, window.find(message.id))]));
        meet([message]);
        if (isFromOthers(message)) calls.noteArrival(roomId);
      }

      async function readCleared() {
        const before = await calls.readCleared(roomId);
        tell(() => {
          if (window.clear(before)) kept.replace(window.get());
        });
      }

      const releases = [
        calls.onMessage(roomId, hear, afterGap, afterGap),
        calls.onPush((id) => id === roomId && readOn()),
        calls.onPrefsChanged((id) => void (id === roomId && readCleared().catch(reported('chatPrefs.read')))),
        calls.onBlocked((userId) =>
          tell(() => drop(window.get().flatMap((message) => (message.senderUserId === userId ? [message.id] : [])))),
        ),
        calls.onBackOnline(afterGap),
        calls.onFront(() => {
          expire();
          afterGap();
        }),
      ];
      return () => {
        isOpen = false;
        clearInterval(timer);
        clearTimeout(expiryTimer);
        for (const release of releases) release();
      };
    },

    async loadOlder(): Promise<void> {
      if (!isOpen || state.get().loadingOlder || !state.get().hasOlder) return;
      show({ loadingOlder: true });
      try {
        await questions.inTurn(async () => {
          const edge = window.edge();
          if (!edge) return;
          await ask(
            () => calls.listOlderMessages(roomId, edge),
            (page) => {
              window.endAt(mayHaveOlder(page.length) ? page : []);
              take(page);
            },
          );
        });
      } catch (error) {
        report(error, 'rooms.thread.older');
      }
      show({ loadingOlder: false });
    },

    /** Adds what the user has sent. The answer of a send tells less than the feed, which may have been quicker. */
    addSent(message: Message) {
      tell(() => {
        if (!window.has(message.id)) window.take([{ ...message, senderUserId: message.senderUserId ?? kept.owner }]);
      });
    },

    has: window.has,

    async eraseForEveryone(messageId: string): Promise<void> {
      await calls.deleteMessageForEveryone(messageId);
      tell(() => {
        const held = window.find(messageId);
        if (held) take([erased(held)]);
      });
    },
  };
}

const deletedIn = (messages: readonly Message[]): string[] =>
  messages.flatMap(({ id, deletedAt }) => (deletedAt ? [id] : []));

/** The message as it shows until the feed tells of its deletion. */
const erased = (message: Message): Message => ({
  ...message,
  deletedAt: message.deletedAt ?? new Date().toISOString(),
  body: 'This message was deleted',
  kind: 'text',
  mediaPath: null,
  peaks: null,
  durationMs: null,
  thumbPath: null,
  file: null,
  replyTo: null,
  gif: null,
  sticker: null,
});
