import {
  adopt,
  decide,
  type IntentEvent,
  partnerHere,
  positionNow,
  shouldTakeOver,
  shouldTick,
  type WatchIntent,
} from '../rules/intent';
import { clockOfSeconds, itemKey, itemMark, itemTitle } from '../rules/items';
import type { Acts, Core, Decision } from './core';
import { createEarlyWord } from './earlyWord';
import { highestVersion, noteVersion } from './versions';
import type { Opened } from './watchRoom';

const BEAT_MS = 1_000;
/** A player that stands still is moved only when it is off by more than this. */
export const TOLERANCE_S = 1;

/** How much later than another one event may arrive, and how long the earlier one is believed. */
const LATE_S = 1.5;
const TRUST_MS = 20_000;

/** Where the film is, as all phones of the room agree: what this one decides and says, and what it takes from the others. */
export function createAgreement(room: Core) {
  const { is, act, me, calls } = room;
  let lastTickMs = 0;
  /** When this phone last followed what another one said. */
  let followedMs = Date.now();
  /** The notice of what somebody else did, until the user does something. */
  let told: string | null = null;
  /** Since when the phone that leads has told of another film than the one that is open here under this key. */
  let apart: { key: number; ms: number } | null = null;

  const earlyWord = createEarlyWord(room);

  function setIntent(intent: WatchIntent) {
    is.intent = intent;
    noteVersion(room.roomId, intent.v);
  }

  function decideNow(playing: boolean, at: number, kind?: Decision) {
    const nowMs = Date.now();
    lastTickMs = nowMs; // the decision itself goes out first
    if (kind) {
      earlyWord.note(kind);
      if (told !== null && room.notice.get() === told) room.notice.set(null);
    }
    setIntent(decide({ v: Math.max(is.intent.v, highestVersion(room.roomId)) }, me, playing, at, nowMs));
  }

  function follow(event: IntentEvent) {
    const before = is.intent;
    const nowMs = Date.now();
    const shown = room.opened.get();
    const isShown = event.kind === 'load' && shown !== null && itemKey(event.item) === itemKey(shown.item);
    if (isShown && event.v === before.v && before.v > 0) return; // a greeting, by somebody who follows the same
    const next = adopt(isLeftBehind(event, nowMs) ? { ...before, v: 0, by: '' } : before, event, nowMs);
    const undone = earlyWord.hear(event, next !== null);
    if (!next) {
      if (event.kind !== 'tick') lastTickMs = 0; // whoever says that doesn't know yet where the room is
      return;
    }
    followedMs = nowMs;
    if (undone) return decideAgain(undone, event);
    const isNews = next.v !== before.v || next.by !== before.by;
    // it may be another film, whose start was missed
    const hasMissed = next.v > before.v + (event.kind === 'tick' ? 0 : 1);
    if (event.kind !== 'load' && (hasMissed || !shown)) void act.joinSession();
    if (event.kind === 'tick') {
      if (shown && event.film !== undefined) void agreeOnFilm(shown, event.film);
      const duration = room.duration.get();
      if (is.hasEnded && duration !== null && next.at > duration - 5) return setIntent({ ...next, playing: false });
      const isOff = !next.playing && !room.isLive() && Math.abs(next.at - room.position.get()) > TOLERANCE_S;
      if (next.playing !== room.playing.get() || isOff) act.apply(next);
      else if (isNews || !isLateWord(before, next, nowMs)) setIntent(next);
      return;
    }
    if (event.kind === 'load') {
      if (isShown) {
        if (room.ready.get()) act.apply(next);
        else setIntent(next);
        return;
      }
      act.open(event.item, event.at, false);
      setIntent(next);
      if (is.hasCome) room.notice.set(`${event.name} started ${itemTitle(event.item)}`);
      is.hasCome = true;
      return;
    }
    act.apply(next);
    const where = clockOfSeconds(event.at);
    const paused = room.isLive() ? 'paused' : `paused at ${where}`;
    const did = { play: 'pressed play', pause: paused, seek: `skipped to ${where}` }[event.kind];
    told = `${event.name} ${did}`;
    room.notice.set(told);
    if (event.kind === 'pause' && room.isTogether()) void act.reloadHistory();
  }

  /**
   * Whoever may only watch can't tell the others of a decision that they have missed, and whose maker has left. After a
   * while they follow whoever leads now.
   */
  const isLeftBehind = ({ kind }: IntentEvent, nowMs: number) =>
    kind === 'tick' && !room.mayControl.get() && !partnerHere(followedMs, nowMs);

  /** When the phone that leads has another film, theirs is newer, or they have missed the start of this one. */
  async function agreeOnFilm({ key, item }: Opened, film: number) {
    const nowMs = Date.now();
    if (film === itemMark(item)) return void (apart = null);
    if (apart?.key !== key) apart = { key, ms: nowMs };
    const isLate = nowMs - apart.ms < LATE_S * 1_000; // they may have said so before they heard of this film
    const isOurs = await act.joinSession();
    if (isLate) return;
    if (!isOurs || room.opened.get()?.key !== key || !room.isTogether() || !room.mayControl.get()) return;
    decideNow(is.intent.playing, positionNow(is.intent, Date.now()));
    act.sendLoad();
  }

  function decideAgain(kind: Decision, event: IntentEvent) {
    const { playing } = is.intent;
    const at = kind === 'play' ? event.at : positionNow(is.intent, Date.now());
    decideNow(playing, at);
    if (kind === 'load') act.sendLoad();
    else act.sendIntent(kind, at);
  }

  /**
   * Whether a tick only took longer than one before, which then tells better where the room is. One far behind is news.
   */
  function isLateWord(known: WatchIntent, word: WatchIntent, nowMs: number): boolean {
    const ahead = positionNow(known, nowMs) - word.at;
    return known.playing && word.playing && ahead > 0 && ahead < LATE_S && nowMs - known.stampMs < TRUST_MS;
  }

  /** Says once a second where the room is, if that is this phone's to say. */
  function beat() {
    const nowMs = Date.now();
    if (!room.isTogether() || !room.opened.get() || !calls.isInFront() || !room.othersHere()) return;
    if (!room.mayControl.get() || is.unsaid?.key === room.opened.get()?.key) return;
    const others = room.here.get().filter(({ alone }) => !alone);
    const ids = others.map(({ userId }) => userId);
    if (shouldTakeOver(is.intent, me, ids, nowMs - followedMs)) {
      decideNow(is.intent.playing, positionNow(is.intent, nowMs));
      lastTickMs = 0;
    }
    if (!shouldTick(is.intent, me, true, nowMs, lastTickMs)) return;
    lastTickMs = nowMs;
    sayTick(nowMs);
  }

  function sayTick(nowMs: number) {
    const opened = room.opened.get();
    const { playing, v } = is.intent;
    if (opened) act.say({ kind: 'tick', at: positionNow(is.intent, nowMs), playing, v, film: itemMark(opened.item) });
  }

  /** Whether the others haven't heard of the film yet. They will, together with where it is. */
  function isUnsaid(): boolean {
    const { unsaid } = is;
    if (!unsaid || unsaid.key !== room.opened.get()?.key) return false;
    if (!unsaid.isOnItsWay) void act.announce();
    return true;
  }

  Object.assign(act, {
    setIntent,
    decide: decideNow,
    follow,
    tickSoon: () => void (lastTickMs = 0),
    sendIntent(kind, at) {
      if (room.isTogether() && room.mayControl.get() && !isUnsaid()) act.say({ kind, at, v: is.intent.v });
    },
    sendLoad() {
      const opened = room.opened.get();
      if (!opened || !room.isTogether() || !room.mayControl.get() || isUnsaid()) return;
      const nowMs = Date.now();
      if (is.intent.by === '') is.intent = { ...is.intent, by: me }; // two who come at once end at one place
      act.say({ kind: 'load', item: opened.item, at: positionNow(is.intent, nowMs), v: is.intent.v });
      if (is.intent.playing) sayTick(nowMs);
    },
  } satisfies Partial<Acts>);

  return {
    start() {
      const beats = setInterval(beat, BEAT_MS);
      const release = calls.onFrontChange(() => {
        followedMs = Date.now(); // nothing was heard meanwhile
        earlyWord.forget();
      });
      return () => {
        clearInterval(beats);
        release();
      };
    },
  };
}
