/*
 * Decides how a film begins: for everyone or alone, from which place, and who is told. A film that
 * is started here goes through begin, which opens it on this phone first and only then saves it
 * for the room and announces it. When nobody else seems to be here, the room is asked first, and
 * after a short wait the film starts anyway and a push may follow. Much can change during the
 * waits, so is.unsaid, is.isOver and the mode are looked at again after them.
 */
import { humanError } from '@/backend/client/humanError';
import { rememberMode, type WatchMode } from '@/rooms/watchModes';
import { shouldTell, TELL_EVERY_MS } from '../rules/banner';
import { positionNow, restIntent } from '../rules/intent';
import { itemKey } from '../rules/items';
import { sessionAt } from '../rules/places';
import { watchWords } from '../rules/words';
import type { WatchItem } from '../watch';
import { isControlRefusal } from '../rules/control';
import type { Acts, Core } from './core';
import type { WatchRoomActions } from './watchRoom';

/** How long the others have to say that they are here. */
const ASK_WAIT_MS = 4_000;
/** How long a push waits for the film's title. */
const TITLE_WAIT_MS = 3_000;
/** Whoever stopped this early begins anew. */
const WORTH_RESUMING_S = 30;

type Begin = { play?: boolean };

/** Starts films, for everyone or on the user's own phone. */
export function createStarting(room: Core) {
  const { roomId, me, calls, act, is } = room;
  /** The push that is on its way. */
  let telling: Promise<unknown> = Promise.resolve();

  const words = () => watchWords(room.circle, room.partner.get());

  function setMode(mode: WatchMode) {
    if (room.mode.get() === mode) return;
    rememberMode(roomId, mode);
    room.mode.set(mode);
    act.hello();
    // Watching alone ends a relay, but not a shared screen, whether it is sent from this phone or
    // watched on it.
    if (mode === 'alone' && !act.isSharing() && !isScreenViewer()) act.endRelay(true);
  }

  const isScreenViewer = () => {
    const relay = room.relay.get();
    return relay.role === 'viewer' && relay.fid === 'screen';
  };

  function show(mode: WatchMode) {
    setMode(mode);
    room.segment.set(mode);
  }

  function myPlace(item: WatchItem): number {
    const mine = room.history.get()?.find((row) => row.userId === me && itemKey(row.item) === itemKey(item));
    // A place of 30 seconds or less gives 0, and so does a finished film or a history that isn't
    // loaded yet; 31 seconds gives 31.
    return mine && !mine.finished && mine.position > WORTH_RESUMING_S ? mine.position : 0;
  }

  // Opens the film at once and does the slow work afterwards, so the film is here even if the
  // backend fails. Errors end up in orSay, which is why callers may start this without waiting for
  // it.
  async function begin(item: WatchItem, at: number, { play = false }: Begin = {}) {
    room.resumeOffer.set(null);
    room.loadOffer.set(null);
    act.open(item, at);
    act.decide(false, at, 'load');
    is.playWhenReady = play;
    const together = room.isTogether();
    const key = room.opened.get()?.key ?? 0;
    // A fresh object for each film that still has to be announced. Its identity later shows
    // whether another film has taken its place. Alone, or without control, there is nothing to
    // announce.
    is.unsaid = together && room.mayControl.get() ? { key, isOnItsWay: false } : null;
    await orSay(async () => {
      // Comes first: if the room can't be told, the error skips the saving of progress and the
      // reload of the history.
      if (is.unsaid?.key === key) await tellRoom();
      await calls.saveProgress(roomId, { item, position: at, duration: null, together });
      await act.reloadHistory();
    });
  }

  // A refusal of control goes to act.refused. Other errors are reported and shown in words the
  // user can read.
  async function orSay(work: () => Promise<void>) {
    try {
      await work();
    } catch (error) {
      if (isControlRefusal(error)) return act.refused(error);
      calls.report(error, 'watch.begin');
      room.error.set(humanError(error, words().cantStart));
    }
  }

  /** Tells the others of a new film. Until they know it, no press here goes out: they would apply it to theirs. */
  async function tellRoom() {
    // Both are taken before the wait, so that what is saved and what is checked afterwards belong
    // to the same film.
    const [opened, unsaid] = [room.opened.get(), is.unsaid];
    if (!opened || !unsaid) return;
    unsaid.isOnItsWay = true;
    try {
      const { item } = opened;
      const place = { item, position: positionNow(is.intent, Date.now()), duration: room.duration.get() };
      // whoever reads it after the event finds this film
      await calls.saveSession(roomId, { ...place, paused: !is.intent.playing });
      // Another film was begun during the save, with an announcement of its own. Sending this one
      // now would bring the others to the wrong film.
      if (is.unsaid !== unsaid) return;
      is.unsaid = null;
      if (room.opened.get()?.key === unsaid.key) act.sendLoad();
    } finally {
      // After a failure is.unsaid is still set, so with this flag down announce can try again.
      unsaid.isOnItsWay = false;
    }
  }

  function pick(item: WatchItem, together: boolean) {
    show(together ? 'together' : 'alone');
    const at = myPlace(item);
    // An old place is offered first, and resume starts the film later. From the beginning, a film
    // for everyone waits for somebody to press play, while one watched alone plays at once.
    if (at > 0) room.resumeOffer.set({ item, at, together });
    else void begin(item, 0, { play: !together });
  }

  function dropAsk() {
    if (is.ask) clearTimeout(is.ask.timer);
    is.ask = null;
    room.asking.set(false);
  }

  function forBoth(item: WatchItem) {
    room.away.set(null);
    // An earlier question must go first, or its timer would start the earlier film over this one.
    dropAsk();
    if (room.othersHere()) return pick(item, true);
    // Without a joined line no answer could arrive, so there is no point in waiting for one.
    if (is.line?.status() !== 'joined') return goAlone(item);
    room.asking.set(true);
    // The timer gives the others four seconds; then the film starts without them.
    act.hello(true);
    const timer = setTimeout(() => {
      dropAsk();
      goAlone(item);
    }, ASK_WAIT_MS);
    is.ask = { item, timer };
  }

  /** Nobody else is here. It starts for everyone all the same, and they are told. */
  function goAlone(item: WatchItem) {
    room.away.set(item);
    void startAndTell(item);
  }

  async function startAndTell(item: WatchItem) {
    show('together');
    // Goes straight to the old place without offering a choice. It is awaited so that the film has
    // been saved, where that succeeds, before a push calls anybody.
    await begin(item, myPlace(item));
    const now = Date.now();
    if (!shouldTell({ together: true, partnerHere: room.othersHere(), last: is.lastTell, now })) return;
    await tell(item, now);
  }

  function tell(item: WatchItem, at: number) {
    const key = itemKey(item);
    // Noted before anything is sent, so that a second call in the meantime sees that this film is
    // already being told. The count stays 0 until the push has gone out.
    is.lastTell = { key, at, sent: 0 };
    const sending = (async () => {
      // The push goes out when the film has been described, or after three seconds without that.
      await Promise.race([
        calls.describeItem(item, roomId),
        new Promise((resolve) => setTimeout(resolve, TITLE_WAIT_MS)),
      ]);
      const sent = await calls.wake(roomId);
      is.lastTell = { key, at, sent };
    })();
    telling = sending;
    return sending;
  }

  /** Keeps the place in the film that is open, before another choice takes effect. */
  async function keepPlace() {
    await act.save(!room.playing.get());
  }

  const actions: Pick<
    WatchRoomActions,
    | 'setLink'
    | 'paste'
    | 'pasteFromClipboard'
    | 'chooseWith'
    | 'pick'
    | 'forBoth'
    | 'waitForThem'
    | 'watchAloneNow'
    | 'resume'
    | 'joinThem'
    | 'keepWatchingAlone'
    | 'show'
  > = {
    pick,
    forBoth,
    show(segment) {
      room.segment.set(segment);
      if (segment === 'history') void act.reloadHistory();
    },
    setLink(text) {
      room.link.set(text);
      room.error.set(null);
    },
    async paste() {
      // Remembered from before the link is looked up. A user who changes the mode meanwhile still
      // gets the film in the way they pasted it.
      const together = room.isTogether();
      room.checking.set(true);
      room.error.set(null);
      const link = await calls.resolveLink(room.link.get(), roomId);
      room.checking.set(false);
      if (is.isOver) return;
      if (!link.ok) return room.error.set(link.message);
      // Cleared only after success, so that a link that failed stays there to be corrected.
      room.link.set('');
      if (together !== room.isTogether() && room.opened.get()) await keepPlace();
      if (together) forBoth(link.item);
      else pick(link.item, false);
    },
    async pasteFromClipboard() {
      // A clipboard that can't be read is treated like an empty one.
      const text = (await calls.readClipboard().catch(() => '')).trim();
      if (text === '') return room.error.set('Nothing copied yet. Copy a video link, then press Paste.');
      room.error.set(null);
      room.link.set(text);
    },
    async chooseWith(together) {
      if (together === room.isTogether()) return;
      const opened = room.opened.get();
      const mode = together ? 'together' : 'alone';
      if (opened) await keepPlace(); // what comes next begins there
      if (is.isOver) return;
      // An open film moves along to the other way of watching. Anyone may take it with them alone,
      // but bringing it to the room needs control.
      if (opened && (!together || room.mayControl.get())) {
        if (together) forBoth(opened.item);
        else pick(opened.item, false);
        return;
      }
      setMode(mode);
      // Somebody who is looking at the history stays there.
      if (room.segment.get() === 'together' || room.segment.get() === 'alone') room.segment.set(mode);
      if (together) await joinRoom();
    },
    async waitForThem() {
      const item = room.away.get();
      if (!item) return;
      room.away.set(null);
      show('together');
      const opened = room.opened.get();
      // A film that is already open is not begun again, which would reset its place.
      if (!opened || itemKey(opened.item) !== itemKey(item)) await begin(item, myPlace(item));
      const isTold = is.lastTell?.key === itemKey(item) && Date.now() - is.lastTell.at < TELL_EVERY_MS;
      // A recent push for the same film is waited for and not repeated. Even one that is still on
      // its way counts, since lastTell is set when it begins.
      await (isTold ? telling : tell(item, Date.now()));
      // Somebody may have come during the wait, and then there is nobody to wait for.
      if (is.isOver || room.othersHere()) return;
      is.isWaiting = true;
      room.waited.set(words().waited((is.lastTell?.sent ?? 0) > 0));
    },
    watchAloneNow() {
      const item = room.away.get();
      if (!item) return;
      room.away.set(null);
      show('alone');
      void begin(item, myPlace(item), { play: true });
      room.notice.set(words().aloneNow);
    },
    resume(fromStart) {
      const offer = room.resumeOffer.get();
      // A film for everyone stays paused until somebody presses play. begin takes the offer away.
      if (offer) void begin(offer.item, fromStart ? 0 : offer.at, { play: !offer.together });
    },
    joinThem() {
      const offer = room.loadOffer.get();
      if (!offer) return;
      room.loadOffer.set(null);
      show('together');
      act.open(offer.item, offer.at, false);
      act.setIntent(restIntent(offer.at));
    },
    keepWatchingAlone: () => room.loadOffer.set(null),
  };

  /** Somebody who may not control comes to where the room is. */
  async function joinRoom() {
    try {
      // The clock is synced alongside, because sessionAt works out the place from the server's
      // time.
      const [session] = await Promise.all([calls.readSession(roomId), calls.syncServerClock()]);
      // The user may have left or gone back to watching alone while this was being read.
      if (!session || is.isOver || !room.isTogether()) return;
      const at = sessionAt(session, calls.serverNow());
      const opened = room.opened.get();
      // The same film only moves to the room's place. Opening it again would load the player anew.
      if (!opened || itemKey(opened.item) !== itemKey(session.item)) {
        act.open(session.item, at, session.updatedBy === me);
        act.setIntent(restIntent(at));
      } else act.apply(restIntent(at));
    } catch (error) {
      calls.report(error, 'watch.read');
    }
  }

  Object.assign(act, { pick, announce: () => orSay(tellRoom) } satisfies Partial<Acts>);
  // stop ends a question that is still open, so its timer can't start a film in a room that was
  // left.
  return { actions, stop: dropAsk };
}
