import type { PlayerEvents } from '../players/player';
import { GRACE_MS, jumped, readReport } from '../rules/drift';
import { positionNow, type WatchIntent } from '../rules/intent';
import { TOLERANCE_S } from './agreement';
import type { Acts, Core } from './core';
import { createPace } from './pace';
import { createPlayerReports } from './playerReports';
import type { WatchRoomActions } from './watchRoom';

const BEAT_MS = 1_000;
const SAVE_EVERY_MS = 15_000;
/** A player that doesn't do what it was told is told again, but no more often than this. */
const INSIST_EVERY_MS = 4_000;

/** The film's player here: what it is told, what it says of itself, and how it keeps up with the room. */
export function createPlayback(room: Core) {
  const { is, act, calls } = room;
  let insistedMs = 0;
  /** The player's last failure, from which it may recover. */
  let fault: string | null = null;
  /** When the player was last told to stop. It may still say that it plays. */
  let stoppedMs = 0;

  const isViewer = () => room.relay.get().role === 'viewer';

  /** Until the player has carried out a command, it may tell where it was before. */
  const isSettling = (nowMs: number) => nowMs - is.lastApplyMs < GRACE_MS;

  /**
   * Where the film is after a player's report. The next skip starts there, so a late one may not undo the last skip.
   */
  const placeAfter = (at: number, nowMs: number) => (isSettling(nowMs) ? positionNow(is.intent, nowMs) : at);

  const reports = createPlayerReports({
    onPlaying(playing, at, reportedMs, isOwn) {
      // The phone itself has paused the player; nobody pressed.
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
      // the film stood still for that long
      if (is.sample) is.sample = { at: is.sample.at, ms: Date.now() - Math.max(0, sinceMs - is.sample.ms) };
    },
  });

  const pace = createPace(room, reports);

  function played() {
    is.touched = true;
    if (is.resumed !== null && room.notice.get() === is.resumed) room.notice.set(null);
    is.resumed = null;
  }

  function apply(intent: WatchIntent) {
    const nowMs = Date.now();
    if (!intent.playing && (is.intent.playing || reports.isOn())) stoppedMs = nowMs;
    act.setIntent(intent);
    is.lastApplyMs = nowMs;
    is.hasObeyed = false;
    is.sample = null;
    pace.reset();
    is.hasEnded = false;
    reports.letGo();
    const at = positionNow(intent, nowMs);
    room.position.set(at);
    room.playing.set(intent.playing);
    if (intent.playing) played();
    if (intent.playing) is.player?.play(at);
    else is.player?.pause(at);
  }

  function choose(kind: 'play' | 'pause' | 'seek', playing: boolean, at: number) {
    if (!room.opened.get() || (kind === 'seek' && room.isLive())) return;
    if (room.isTogether() && !room.mayControl.get()) {
      if (room.ready.get()) apply(is.intent);
      return;
    }
    is.touched = true;
    act.decide(playing, at, kind);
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
        act.decide(true, at);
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
      is.hasEnded = true;
      is.hasObeyed = false;
      stoppedMs = Date.now();
      room.playing.set(false);
      room.position.set(at);
      is.intent = { ...is.intent, playing: false, at, stampMs: Date.now() };
      void act.save(true);
      room.notice.set(room.isTogether() ? 'You finished it together.' : 'Finished.');
    },
  };

  /** Settles what the player does against its last command: alone the player is right, with others the room. */
  function insist() {
    const nowMs = Date.now();
    const isIdle = !is.player || !room.ready.get() || isViewer() || is.hasEnded || !calls.isInFront();
    if (isIdle || reports.isBusy() || reports.isHolding() || nowMs - is.lastApplyMs < GRACE_MS) return;
    const playing = reports.state() === 'playing';
    const isOff = !playing && !room.isLive() && Math.abs(room.position.get() - is.intent.at) > TOLERANCE_S;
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
      is.hasEnded = false;
      if (hadPlayer && !player) leaveStage();
    },
    toggle() {
      if (!room.opened.get()) return;
      const { playing } = is.intent;
      const isAtEnd = is.hasEnded || room.position.get() === room.duration.get();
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

  Object.assign(act, { choose, apply } satisfies Partial<Acts>);

  return {
    actions,
    playerEvents,
    start() {
      const beats = setInterval(insist, BEAT_MS);
      return () => {
        clearInterval(beats);
        reports.letGo();
      };
    },
  };
}
