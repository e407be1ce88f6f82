import type { PlayerEvents } from '../players/player';
import { GRACE_MS, jumped, readReport } from '../rules/drift';
import {
  adopt,
  decide,
  type IntentEvent,
  positionNow,
  shouldTakeOver,
  shouldTick,
  type WatchIntent,
} from '../rules/intent';
import { clockOfSeconds, itemKey, itemMark, itemTitle } from '../rules/items';
import type { Acts, Core } from './core';
import { createEarlyWord, type Decision } from './earlyWord';
import { createPace } from './pace';
import { createPlayerReports } from './playerReports';
import { highestVersion, noteVersion } from './versions';
import type { Opened, WatchRoomActions } from './watchRoom';

const BEAT_MS = 1_000;
const SAVE_EVERY_MS = 15_000;
/** A player that doesn't do what it was told is told again, but not all the time. */
const INSIST_EVERY_MS = 4_000;
/** A tick moves a player that stands only when it is further off. */
const TOLERANCE_S = 1;

/** By so much one event may be later than another, and for so long the earlier one is believed. */
const LATE_S = 1.5;
const TRUST_MS = 20_000;

/** The film and its room: what this phone decides, what it hears of others, and how its player keeps up. */
export function createPlayback(room: Core) {
  const { is, act, me, calls } = room;
  let lastTickMs = 0;
  /** When anything was last heard that this phone follows. */
  let followedMs = Date.now();
  let insistedMs = 0;
  let hasEnded = false;
  /** The notice of what somebody else did, until the user does something. */
  let told: string | null = null;
  /** What the player has said that it can't do. It may get over it. */
  let fault: string | null = null;
  /** When the player was last told to stop. It may still say that it plays. */
  let stoppedMs = 0;
  /** Since when whoever leads has told of another film than the one that is open under this key. */
  let apart: { key: number; ms: number } | null = null;

  const isViewer = () => room.relay.get().role === 'viewer';

  /** Until the player has carried out a command, it may tell where it was before. */
  const isSettling = (nowMs: number) => nowMs - is.lastApplyMs < GRACE_MS;

  /** Where the film is by a player's word. The next skip starts there, so no late word may undo the last one. */
  const placeAfter = (at: number, nowMs: number) => (isSettling(nowMs) ? positionNow(is.intent, nowMs) : at);

  const reports = createPlayerReports({
    onPlaying(playing, at, reportedMs, isOwn) {
      // The phone did that, and nobody pressed.
      if (!playing && (calls.pausesForTalk() || (!calls.isInFront() && !act.isSharing()))) return;
      const toldMs = playing ? stoppedMs : is.lastApplyMs;
      const verdict = readReport(is.intent, playing, reportedMs, is.hasObeyed ? 0 : toldMs);
      room.position.set(verdict === 'decision' ? at : placeAfter(at, Date.now()));
      if (verdict === 'agrees') is.hasObeyed = true;
      if (verdict === 'settling' || (verdict === 'decision' && isOwn)) return;
      room.playing.set(playing);
      if (playing) played();
      if (verdict === 'decision') act.choose(playing ? 'play' : 'pause', playing, at);
      act.sendClock(true);
      if (!playing) void act.save(true);
    },
    onBack() {
      is.sample = null;
      if (!is.intent.playing) act.apply(is.intent);
      else room.playing.set(true);
    },
    onLoaded(sinceMs) {
      // its clock stood for so long
      if (is.sample) is.sample = { at: is.sample.at, ms: Date.now() - Math.max(0, sinceMs - is.sample.ms) };
    },
  });

  const pace = createPace(room, reports);
  const earlyWord = createEarlyWord(room);

  function played() {
    is.touched = true;
    if (is.resumed !== null && room.notice.get() === is.resumed) room.notice.set(null);
    is.resumed = null;
  }

  function setIntent(intent: WatchIntent) {
    is.intent = intent;
    noteVersion(room.roomId, intent.v);
  }

  function decideNow(playing: boolean, at: number, kind?: Decision) {
    const nowMs = Date.now();
    lastTickMs = nowMs; // the decision itself goes out first
    if (kind) earlyWord.note(kind);
    if (told !== null && room.notice.get() === told) room.notice.set(null);
    setIntent(decide({ v: Math.max(is.intent.v, highestVersion(room.roomId)) }, me, playing, at, nowMs));
  }

  function apply(intent: WatchIntent) {
    const nowMs = Date.now();
    if (!intent.playing && (is.intent.playing || reports.isOn())) stoppedMs = nowMs;
    setIntent(intent);
    is.lastApplyMs = nowMs;
    is.hasObeyed = false;
    is.sample = null;
    pace.reset();
    hasEnded = false;
    reports.letGo();
    const at = positionNow(intent, nowMs);
    room.position.set(at);
    room.playing.set(intent.playing);
    if (intent.playing) played();
    if (intent.playing) is.player?.play(at);
    else is.player?.pause(at);
  }

  function choose(kind: 'play' | 'pause' | 'seek', playing: boolean, at: number) {
    if (!room.opened.get()) return;
    if (room.isTogether() && !room.mayControl.get()) {
      if (room.ready.get()) apply(is.intent);
      return;
    }
    is.touched = true;
    decideNow(playing, at, kind);
    act.sendIntent(kind, at);
  }

  const playerEvents: PlayerEvents = {
    onReady(duration) {
      if (fault !== null) {
        if (room.error.get() === fault) room.error.set(null);
        is.hasFailed = false;
        fault = null;
      }
      if (duration !== null) room.duration.set(duration);
      is.lastApplyMs = Date.now();
      room.ready.set(true);
      const start = room.opened.get()?.start ?? 0;
      const at = positionNow(is.intent, Date.now());
      if (is.playWhenReady) {
        is.playWhenReady = false;
        decideNow(true, at);
        apply(is.intent);
        act.sendIntent('play', at);
      } else if (is.intent.playing || Math.abs(at - start) > TOLERANCE_S) apply(is.intent);
    },
    onState: reports.hear,
    onTime(at, duration, reported) {
      const nowMs = Date.now();
      if (duration !== null) room.duration.set(duration);
      const isPlaying = reports.state() === 'playing';
      const isWhereRoomIs = Math.abs(at - positionNow(is.intent, nowMs)) <= TOLERANCE_S;
      if (!isWhereRoomIs && jumped(is.sample, at, nowMs, isPlaying, is.lastApplyMs)) {
        act.choose('seek', is.intent.playing, at);
      }
      pace.keepUp(at, reported, nowMs);
      if (isSettling(nowMs)) is.sample = null;
      else if (!reports.isBusy() || !is.sample) is.sample = { at, ms: nowMs };
      if (room.ready.get()) room.position.set(placeAfter(at, nowMs));
      act.sendClock(false);
      if (room.playing.get() && nowMs - is.lastSaveMs > SAVE_EVERY_MS) void act.save(false);
    },
    onError(text) {
      fault = text;
      room.error.set(text);
      is.hasFailed = true;
    },
    onEnd() {
      const at = room.duration.get() ?? room.position.get();
      reports.letGo();
      hasEnded = true;
      is.hasObeyed = false;
      stoppedMs = Date.now();
      room.playing.set(false);
      room.position.set(at);
      is.intent = { ...is.intent, playing: false, at, stampMs: Date.now() };
      void act.save(true);
      room.notice.set(room.isTogether() ? 'You finished it together.' : 'Finished.');
    },
  };

  function follow(event: IntentEvent) {
    const before = is.intent;
    const nowMs = Date.now();
    const shown = room.opened.get();
    const isShown = event.kind === 'load' && shown !== null && itemKey(event.item) === itemKey(shown.item);
    if (isShown && event.v === before.v && before.v > 0) return; // a greeting, by somebody who follows the same
    const next = adopt(before, event, nowMs);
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
      if (hasEnded && duration !== null && next.at > duration - 5) return setIntent({ ...next, playing: false });
      const isOff = !next.playing && Math.abs(next.at - room.position.get()) > TOLERANCE_S;
      if (next.playing !== room.playing.get() || isOff) apply(next);
      else if (isNews || !isLateWord(before, next, nowMs)) setIntent(next);
      return;
    }
    if (event.kind === 'load') {
      if (isShown) {
        if (room.ready.get()) apply(next);
        else setIntent(next);
        return;
      }
      act.open(event.item, event.at, false);
      setIntent(next);
      if (is.hasCome) room.notice.set(`${event.name} started ${itemTitle(event.item)}`);
      is.hasCome = true;
      return;
    }
    apply(next);
    const where = clockOfSeconds(event.at);
    const did = { play: 'pressed play', pause: `paused at ${where}`, seek: `skipped to ${where}` }[event.kind];
    told = `${event.name} ${did}`;
    room.notice.set(told);
    if (event.kind === 'pause' && room.isTogether()) void act.reloadHistory();
  }

  /** When whoever leads has another film, theirs is newer, or they have missed the start of this one. */
  async function agreeOnFilm({ key, item }: Opened, film: number) {
    const nowMs = Date.now();
    if (film === itemMark(item)) return void (apart = null);
    if (apart?.key !== key) apart = { key, ms: nowMs };
    const isLate = nowMs - apart.ms < LATE_S * 1_000; // it may be a word from before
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

  /** Of the ticks of one decision the quickest tells best where the room is. One that is far behind tells of something new. */
  function isLateWord(known: WatchIntent, word: WatchIntent, nowMs: number): boolean {
    const ahead = positionNow(known, nowMs) - word.at;
    return known.playing && word.playing && ahead > 0 && ahead < LATE_S && nowMs - known.stampMs < TRUST_MS;
  }

  /** Once a second, also while no player reports. */
  function beat() {
    const nowMs = Date.now();
    insist(nowMs);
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

  /** A press that came while a command was carried out counts on one's own. With others, the room's state holds. */
  function insist(nowMs: number) {
    const isIdle = !is.player || !room.ready.get() || isViewer() || hasEnded || !calls.isInFront();
    if (isIdle || reports.isBusy() || reports.isHolding() || nowMs - is.lastApplyMs < GRACE_MS) return;
    const playing = reports.state() === 'playing';
    const isOff = !playing && Math.abs(room.position.get() - is.intent.at) > TOLERANCE_S;
    if (playing === is.intent.playing && !isOff) return;
    if (!room.isTogether()) {
      is.intent = { ...is.intent, playing, at: room.position.get(), stampMs: nowMs };
      room.playing.set(playing);
    } else if (nowMs - insistedMs >= INSIST_EVERY_MS) {
      insistedMs = nowMs;
      apply(is.intent);
    }
  }

  function moveTo(at: number) {
    if (!room.opened.get()) return;
    const to = Math.max(0, Math.min(at, room.duration.get() ?? at));
    act.choose('seek', is.intent.playing, to);
    apply(is.intent);
  }

  const actions: Pick<WatchRoomActions, 'takePlayer' | 'toggle' | 'skip' | 'resync'> = {
    takePlayer(player) {
      const hadPlayer = is.player !== null;
      is.player = player;
      is.hasObeyed = false;
      stoppedMs = 0;
      reports.reset();
      hasEnded = false;
      if (hadPlayer && !player) leaveStage();
    },
    toggle() {
      if (!room.opened.get()) return;
      const { playing } = is.intent;
      const isAtEnd = hasEnded || room.position.get() === room.duration.get();
      const at = isAtEnd && !playing ? 0 : room.position.get();
      act.choose(playing ? 'pause' : 'play', !playing, at);
      apply(is.intent);
      if (playing) void act.save(true);
    },
    skip: (seconds) => moveTo(room.position.get() + seconds),
    resync() {
      if (room.opened.get() && room.isTogether() && room.mayControl.get()) {
        act.choose('seek', is.intent.playing, room.position.get());
      }
    },
  };

  /** The stage has taken the player away, for a while or for good. The next one starts where this one stood. */
  function leaveStage() {
    const opened = room.opened.get();
    room.ready.set(false);
    if (!opened) return;
    const start = room.position.get();
    if (start !== opened.start) room.opened.set({ ...opened, start });
    if (!room.isTogether()) is.intent = { ...is.intent, playing: false, at: start, stampMs: Date.now() };
    if (!room.isTogether()) room.playing.set(false);
  }

  /** Whether the others haven't heard of the film yet. They will, together with where it is. */
  function isUnsaid(): boolean {
    const { unsaid } = is;
    if (!unsaid || unsaid.key !== room.opened.get()?.key) return false;
    if (!unsaid.isOnItsWay) void act.announce();
    return true;
  }

  Object.assign(act, {
    choose,
    apply,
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
    actions,
    playerEvents,
    start() {
      const beats = setInterval(beat, BEAT_MS);
      const release = calls.onFrontChange(() => {
        followedMs = Date.now(); // nothing was heard meanwhile
        earlyWord.forget();
      });
      return () => {
        clearInterval(beats);
        reports.letGo();
        release();
      };
    },
  };
}
