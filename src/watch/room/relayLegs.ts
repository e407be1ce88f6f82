import type { PageEvents, PageSubsMessage } from '../players/player';
import { type WatchIntent, partnerHere } from '../rules/intent';
import { legsToAdd } from '../rules/mesh';
import {
  CLOCK_EVERY_MS,
  CONNECT_WAIT_MS,
  newSid,
  OFFER_WAIT_MS,
  rebaseOnClock,
  relayFailLine,
  relayIsFor,
  relaySid,
  type RelayStep,
  relayStep,
  SCREEN_FID,
  screenShareHelps,
  shouldSayCant,
} from '../rules/relay';
import type { PageRelayMessage, RelayCommand, ViewerCommand, ViewerMessage } from '../rules/relayMessages';
import { keepPick } from '../rules/subtitleChoice';
import type { RelayFailure, RelaySignal, SubsPick, WatchEvent } from '../watch';
import type { Acts, Core, Person } from './core';
import type { WatchRoomActions } from './watchRoom';

/** Of several frames in a page, one may have a picture to send when another has failed to. */
const SETTLE_MS = 1_500;
const CANT_EVERY_MS = 2_000;
const NO_SUBTITLES = { list: null, cue: '', pick: 'same' } as const;

type Timer = ReturnType<typeof setTimeout>;
type Leg = Person & { phase: 'offering' | 'offered' | 'live'; timer: Timer | null };

/** What shares the screen, as far as a relay needs to know. */
export type Sharing = {
  /** The relay under which this phone shares its screen. */
  sid(): string | null;
  answer(sdp: string, vid: string | undefined): void;
  drop(vid: string): void;
  offerTo(vid: string): void;
  stop(): void;
  onClock(signal: Extract<RelaySignal, { op: 'clock' }>, from: string): void;
  clockFields(): { item: boolean; front: boolean };
};

/** Sends the picture of this phone's page to the others, or shows theirs: from the first offer to whatever ends it. */
export function createRelay(room: Core, sharing: Sharing) {
  const { me, calls, act, is } = room;
  const isCircle = room.circle !== null;
  const legs = new Map<string, Leg>();
  /** Who has stopped watching during this relay. */
  const declined = new Set<string>();
  let over: string[] = [];
  let wait: Timer | null = null;
  let settling: Timer | null = null;
  /** In a circle, whose picture is shown here. */
  let watched: Person | null = null;
  let pending: ViewerCommand | null = null;
  let lastClockMs = 0;
  let hasSaidCant = false;
  let isFetchingIce = false;

  const state = () => room.relay.get();
  const isHost = (sid = relaySid(state())) => state().role === 'host' && relaySid(state()) === sid;
  const isScreen = () => sharing.sid() !== null && sharing.sid() === relaySid(state());
  const them = () => (isCircle ? 'everyone' : room.peer.get());

  function sendRelay(signal: RelaySignal) {
    const isControl = signal.op === 'offer' || signal.op === 'clock';
    if (!isControl || room.mayControl.get()) act.say({ kind: 'relay', ...signal });
  }

  /** Tells whatever sends: the screen or the page. */
  function hostRelay(command: RelayCommand) {
    if (sharing.sid() !== command.sid) return is.player?.relay?.(command);
    if (command.op === 'answer') sharing.answer(command.sdp, command.vid);
    else if (command.op === 'stop' && command.vid !== undefined) sharing.drop(command.vid);
    else if (command.op === 'stop') sharing.stop();
  }

  function tellViewer(command: ViewerCommand) {
    if (is.viewer) is.viewer.command(command);
    else pending = command.op === 'offer' ? command : null;
  }

  const stopMine = (sid: string) => (isHost() ? hostRelay({ op: 'stop', sid }) : tellViewer({ op: 'stop' }));

  function clearWaits() {
    for (const timer of [wait, settling]) if (timer !== null) clearTimeout(timer);
    wait = null;
    settling = null;
  }

  function clearLegs() {
    for (const { timer } of legs.values()) if (timer !== null) clearTimeout(timer);
    legs.clear();
    declined.clear();
    over = [];
    showLegs();
  }

  const showLegs = () => room.viewers.set({ names: Array.from(legs.values(), ({ name }) => name), over });

  function stepRelay(step: RelayStep) {
    const before = state();
    const next = relayStep(before, step);
    if (next === before) return;
    if (before.role === 'viewer' && next.role !== 'viewer') {
      // the film goes on here where the picture was
      const opened = room.opened.get();
      if (opened) room.opened.set({ ...opened, start: room.position.get() });
      room.ready.set(false);
    }
    room.relay.set(next);
    if (next.role === 'off' || next.phase === 'live') clearWaits();
    if (next.role === 'off') clearLegs();
    if (sharing.sid() !== null && sharing.sid() !== relaySid(next)) sharing.stop();
    if (next.role !== 'viewer') {
      room.subtitles.set(NO_SUBTITLES);
      room.screen.set({ state: 'none', clock: null });
      pending = null;
    }
  }

  function note(why: RelayFailure, side: 'host' | 'viewer') {
    const text = relayFailLine(why, side === 'host' ? them() : room.peer.get(), side);
    room.relayNote.set({ text, screenHelps: side === 'host' && screenShareHelps(why) });
  }

  const noteText = (text: string) => room.relayNote.set({ text, screenHelps: false });

  /** It failed here: the other side hears why. */
  function fail(sid: string, why: RelayFailure) {
    const side = isHost() ? 'host' : 'viewer';
    stopMine(sid);
    stepRelay({ t: 'fail', sid, why });
    sendRelay({ op: 'fail', sid, why });
    note(why, side);
  }

  function waitFor(ms: number) {
    if (wait !== null) clearTimeout(wait);
    wait = null;
    const sid = relaySid(state());
    if (sid === null) return;
    wait = setTimeout(() => {
      wait = null;
      const side = isHost() ? 'host' : 'viewer';
      const before = state();
      if (relaySid(before) !== sid) return;
      const after = relayStep(before, { t: 'timeout', sid });
      if (after.role !== 'off' || !after.failed) return;
      stopMine(sid);
      stepRelay({ t: 'timeout', sid });
      sendRelay({ op: 'fail', sid, why: after.failed });
      note(after.failed, side);
    }, ms);
  }

  const members = () => new Set(room.members.get().map(({ userId }) => userId));

  /** Who could see it: a page's film only those who watch it too, a screen everybody. */
  const inWatch = (withAlone: boolean): Person[] =>
    room.here
      .get()
      .filter(({ alone }) => withAlone || !alone)
      .map(({ userId, name }) => ({ userId, name }));

  function addLegs(people: readonly Person[]): string[] {
    if (!isHost()) return [];
    const wanted = people.filter(({ userId }) => userId !== me && !declined.has(userId));
    const { add, over: left } = legsToAdd(legs, wanted);
    for (const { userId, name } of add) legs.set(userId, { userId, name, phase: 'offering', timer: null });
    over = [...new Set([...over, ...left.map(({ name }) => name)])];
    showLegs();
    return add.map(({ userId }) => userId);
  }

  function legWait(vid: string) {
    const leg = legs.get(vid);
    const sid = relaySid(state());
    if (!leg) return;
    if (leg.timer !== null) clearTimeout(leg.timer);
    leg.timer = setTimeout(() => {
      leg.timer = null;
      if (legs.get(vid) === leg && leg.phase !== 'live' && relaySid(state()) === sid) dropLeg(vid, 'network', true);
    }, CONNECT_WAIT_MS);
  }

  function dropLeg(vid: string, why: RelayFailure | null, tell: boolean) {
    const leg = legs.get(vid);
    const sid = relaySid(state());
    if (!isHost() || !leg || sid === null) return;
    if (leg.timer !== null) clearTimeout(leg.timer);
    legs.delete(vid);
    showLegs();
    hostRelay({ op: 'stop', sid, vid });
    if (tell) sendRelay({ op: 'fail', sid, why: why ?? 'network', to: vid });
    if (legs.size > 0) return;
    const what = isScreen() ? 'screen' : 'player';
    hostRelay({ op: 'stop', sid });
    if (why) {
      stepRelay({ t: 'fail', sid, why });
      note(why, 'host');
    } else {
      stepRelay({ t: 'remote-stop', sid });
      noteText(`Nobody is watching your ${what} now.`);
    }
  }

  function joinLate(person: Person) {
    const relay = state();
    if (!isCircle || relay.role !== 'host') return;
    for (const vid of addLegs([person])) {
      const { sid, fid } = relay;
      if (isScreen()) sharing.offerTo(vid);
      else is.player?.relay?.({ op: 'start', sid, vid, ...(fid !== null && { fid }) });
      legWait(vid);
    }
  }

  /** Whoever is no longer in the room sees nothing more of it, for the phones are joined directly. */
  function dropStrangers(blocked?: string) {
    const known = members();
    if (known.size === 0) return;
    if (blocked !== undefined) known.delete(blocked);
    for (const vid of legs.keys()) if (!known.has(vid)) dropLeg(vid, null, true);
    const isAlone = !isCircle && known.size < 2;
    if (isAlone || (state().role === 'viewer' && watched && !known.has(watched.userId))) endRelay(true);
  }

  function endRelay(tell: boolean) {
    clearWaits();
    const sid = relaySid(state());
    if (sid === null) return clearLegs();
    stopMine(sid);
    clearLegs();
    if (tell) sendRelay({ op: 'stop', sid });
    stepRelay({ t: 'stop' });
  }

  function sendMyPlayer() {
    room.relayNote.set(null);
    const isPage = room.opened.get()?.show.kind === 'page' && room.page.get().video === true;
    if (!isPage || !is.player?.relay) return void act.shareScreen();
    endRelay(true);
    const sid = newSid();
    stepRelay({ t: 'start', sid });
    if (isCircle) {
      const viewers = addLegs(inWatch(false));
      if (viewers.length === 0) {
        stepRelay({ t: 'stop' });
        return noteText('Nobody else is in Watch right now.');
      }
      for (const vid of viewers) is.player.relay({ op: 'start', sid, vid });
    } else is.player.relay({ op: 'start', sid });
    waitFor(OFFER_WAIT_MS);
  }

  function onPageRelay(message: PageRelayMessage) {
    const { sid, fid, vid, op } = message;
    const relay = state();
    if (relay.role !== 'host' || relay.sid !== sid) return;
    if (relay.fid !== null && relay.fid !== fid) {
      if (op === 'offer') hostRelay({ op: 'stop', sid, fid });
      return;
    }
    const leg = isCircle && vid !== undefined ? legs.get(vid) : undefined;
    if (op === 'offer') return onPageOffer(message, relay.phase);
    if (isCircle && vid !== undefined) {
      if (relay.fid === null || !leg) return;
      if (op === 'fail') dropLeg(vid, message.why, true);
      else if (message.st === 'failed') dropLeg(vid, 'network', true);
      else if (message.st === 'connected') {
        leg.phase = 'live';
        if (leg.timer !== null) clearTimeout(leg.timer);
        leg.timer = null;
        stepRelay({ t: 'connected', sid });
      }
      return;
    }
    if (op === 'state') {
      if (message.st === 'connected') stepRelay({ t: 'connected', sid });
      else if (message.st === 'failed') fail(sid, 'network');
      return;
    }
    if (relay.fid !== null) return fail(sid, message.why);
    settling ??= setTimeout(() => {
      settling = null;
      const now = state();
      if (now.role === 'host' && now.sid === sid && (now.fid === null || now.fid === fid)) fail(sid, message.why);
    }, SETTLE_MS);
  }

  function onPageOffer(message: Extract<PageRelayMessage, { op: 'offer' }>, before: 'starting' | 'offered' | 'live') {
    const { sid, fid, vid, sdp } = message;
    if (settling !== null) clearTimeout(settling);
    settling = null;
    if (isCircle && vid !== undefined) {
      const leg = legs.get(vid);
      if (!leg) return hostRelay({ op: 'stop', sid, vid });
      stepRelay({ t: 'offered', sid, fid });
      sendRelay({ op: 'offer', sid, fid, sdp, to: vid });
      if (leg.phase !== 'live') {
        leg.phase = 'offered';
        legWait(vid);
      }
    } else {
      stepRelay({ t: 'offered', sid, fid });
      sendRelay({ op: 'offer', sid, fid, sdp });
    }
    if (before === 'starting') waitFor(CONNECT_WAIT_MS);
  }

  function onRelay(event: Extract<WatchEvent, { kind: 'relay' }>) {
    const from: Person = { userId: event.by, name: event.name };
    if (event.op === 'cant') return room.cantPlay.set({ ...room.cantPlay.get(), who: from });
    if (event.op === 'offer') return onOffer(event, from);
    const relay = state();
    if (relay.role === 'off' || event.sid !== relay.sid) return;
    const { sid } = relay;
    if (isCircle && relay.role === 'host') {
      if (!legs.has(from.userId)) return;
      const vid = from.userId;
      if (event.op === 'answer' && event.fid === relay.fid) {
        hostRelay({ op: 'answer', sid, fid: event.fid, sdp: event.sdp, vid });
      } else if (event.op === 'stop') {
        declined.add(vid);
        dropLeg(vid, null, false);
      } else if (event.op === 'fail') dropLeg(vid, event.why, false);
      else if (event.op === 'subpick' && !isScreen()) is.player?.subs?.({ sid, pick: event.pick, vid });
      return;
    }
    if (isCircle && ((watched && watched.userId !== from.userId) || !relayIsFor(event, me))) return;
    if (relay.role === 'host') onViewersWord(event, from, relay.fid);
    else onHostsWord(event, from, relay.fid);
  }

  type Signal = Exclude<Extract<WatchEvent, { kind: 'relay' }>, { op: 'cant' }>;

  function onViewersWord(event: Signal, from: Person, fid: string | null) {
    const { sid } = event;
    if (event.op === 'answer' && event.fid === fid) hostRelay({ op: 'answer', sid, fid: event.fid, sdp: event.sdp });
    else if (event.op === 'subpick' && !isScreen()) is.player?.subs?.({ sid, pick: event.pick });
    else onEnded(event, from, 'host');
  }

  function onHostsWord(event: Signal, from: Person, fid: string) {
    if (event.op === 'clock' && fid === SCREEN_FID) sharing.onClock(event, from.userId);
    else if (event.op === 'clock') followClock(event, from.userId);
    else if (event.op === 'cue') room.subtitles.set({ ...room.subtitles.get(), cue: event.text });
    else if (event.op === 'subs') {
      const { tracks, cur, dom } = event;
      const list = { tracks, cur, dom };
      const { pick } = room.subtitles.get();
      const kept = keepPick(pick, list);
      room.subtitles.set({ ...room.subtitles.get(), list });
      if (kept !== pick) chooseSubs(kept);
    } else onEnded(event, from, 'viewer');
  }

  function onEnded(event: Signal, from: Person, side: 'host' | 'viewer') {
    const { sid } = event;
    if (event.op !== 'stop' && event.op !== 'fail') return;
    stopMine(sid);
    if (event.op === 'stop') {
      stepRelay({ t: 'remote-stop', sid });
      noteText(`${from.name} ${side === 'host' ? 'stopped watching your player.' : 'stopped sending their player.'}`);
    } else {
      stepRelay({ t: 'remote-fail', sid, why: event.why });
      note(event.why, side);
    }
  }

  function followClock(clock: Extract<RelaySignal, { op: 'clock' }>, from: string) {
    const next: WatchIntent | null = rebaseOnClock(is.intent, clock, from, Date.now());
    if (next) act.setIntent(next);
    room.position.set(clock.at);
    if (clock.d !== null) room.duration.set(clock.d);
    room.playing.set(is.intent.playing);
    if (is.intent.playing) is.touched = true;
    room.ready.set(true);
  }

  function onOffer(event: Signal & { fid: string; sdp: string }, from: Person) {
    const { sid, fid, sdp } = event;
    if (!relayIsFor(event, me)) return;
    if (fid !== SCREEN_FID && !room.isTogether()) return; // it shows what the others watch
    const relay = state();
    if (relay.role === 'host' && relay.sid < sid) return;
    if (relay.role === 'host') {
      hostRelay({ op: 'stop', sid: relay.sid });
      clearWaits();
      clearLegs();
    }
    const isNew = relay.role !== 'viewer' || relay.sid !== sid;
    if (isNew) {
      watched = from;
      if (isCircle) room.peer.set(from.name);
      room.subtitles.set(NO_SUBTITLES);
    }
    stepRelay({ t: 'remote-offer', sid, fid });
    if (isNew) room.screen.set({ state: fid === SCREEN_FID ? 'waiting' : 'none', clock: null });
    room.relayNote.set(null);
    tellViewer({ op: 'offer', sid, fid, sdp });
    void fetchIce();
    if (isNew) waitFor(CONNECT_WAIT_MS);
  }

  async function fetchIce() {
    if (room.ice.get() || isFetchingIce) return;
    isFetchingIce = true;
    room.ice.set(await calls.readIce().catch(() => []));
  }

  function onViewer(message: ViewerMessage) {
    const relay = state();
    const { sid } = message;
    if (relay.role !== 'viewer' || relay.sid !== sid) return;
    if (message.op === 'answer') return sendRelay({ op: 'answer', sid, fid: message.fid, sdp: message.sdp });
    if (message.op !== 'state') return fail(sid, message.op === 'black' ? 'black' : 'viewer');
    const { st } = message;
    if (st === 'failed') fail(sid, 'network');
    if (st !== 'connected') return;
    stepRelay({ t: 'connected', sid });
    room.ready.set(true);
  }

  function sendClock(force: boolean) {
    const relay = state();
    if (relay.role !== 'host' || relay.phase === 'starting') return;
    const nowMs = Date.now();
    if (!force && nowMs - lastClockMs < CLOCK_EVERY_MS) return;
    lastClockMs = nowMs;
    const place = { at: room.position.get(), playing: room.playing.get(), d: room.duration.get(), v: is.intent.v };
    sendRelay({ op: 'clock', sid: relay.sid, ...place, ...(isScreen() && sharing.clockFields()) });
  }

  function chooseSubs(pick: SubsPick) {
    room.subtitles.set({ ...room.subtitles.get(), pick });
    const relay = state();
    if (relay.role === 'viewer') sendRelay({ op: 'subpick', sid: relay.sid, pick });
  }

  function onPageSubs(message: PageSubsMessage) {
    const relay = state();
    const isOurs = relay.role === 'host' && !isScreen() && relay.sid === message.sid;
    if (!isOurs || (relay.fid !== null && relay.fid !== message.fid)) return;
    const { sid } = relay;
    if (message.op === 'cue') {
      const to = isCircle && message.vid !== undefined && { to: message.vid };
      return sendRelay({ op: 'cue', sid, text: message.text, ...to });
    }
    sendRelay({ op: 'subs', sid, tracks: message.tracks, cur: message.cur, dom: message.dom });
  }

  function sayCant() {
    if (hasSaidCant) return;
    hasSaidCant = true;
    sendRelay({ op: 'cant' });
  }

  function lookWhetherItPlays() {
    const { playing, by } = is.intent;
    const facts = {
      together: room.isTogether(),
      relaying: state().role !== 'off',
      alreadySaid: hasSaidCant,
      failed: is.hasFailed,
      noVideoSinceMs: is.noVideoSinceMs,
      partnerPlaying: playing && by !== '' && by !== me,
      nowMs: Date.now(),
    };
    if (room.opened.get() && partnerHere(is.lastHeardMs, facts.nowMs) && shouldSayCant(facts)) sayCant();
  }

  const actions: Pick<
    WatchRoomActions,
    'takeViewer' | 'onViewer' | 'sendMyPlayer' | 'endRelay' | 'askToSend' | 'chooseSubs'
  > = {
    takeViewer(viewer) {
      is.viewer = viewer;
      const command = pending;
      if (!viewer || !command) return;
      pending = null;
      viewer.command(command);
    },
    onViewer,
    sendMyPlayer,
    endRelay,
    askToSend() {
      if (room.cantPlay.get().asked) return;
      room.cantPlay.set({ ...room.cantPlay.get(), asked: true });
      room.relayNote.set(null);
      sayCant();
    },
    chooseSubs,
  };

  Object.assign(act, {
    endRelay,
    sendMyPlayer,
    stepRelay,
    onRelay,
    joinLate,
    dropStrangers,
    sendClock,
    forgetFailures() {
      hasSaidCant = false;
      is.hasFailed = false;
      is.noVideoSinceMs = null;
      room.cantPlay.set({ who: null, asked: false });
      room.relayNote.set(null);
    },
  } satisfies Partial<Acts>);

  const pageEvents: Pick<PageEvents, 'onRelay' | 'onSubs'> = { onRelay: onPageRelay, onSubs: onPageSubs };
  return {
    actions,
    pageEvents,
    onPageRelay,
    addLegs,
    inWatch,
    dropLeg,
    countLegs: () => legs.size,
    start() {
      const looks = setInterval(lookWhetherItPlays, CANT_EVERY_MS);
      return () => clearInterval(looks);
    },
  };
}

export type Relay = ReturnType<typeof createRelay>;
