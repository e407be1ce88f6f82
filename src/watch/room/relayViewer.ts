/*
 * Runs the watching end of a relay. An offer makes this phone a viewer, goes on to the page that
 * shows the picture, and starts the wait for a connection; the page's answer and states come back
 * through onViewer. Meanwhile the host's clock sets the position, length and playing state shown
 * here, and subtitle choices travel back to the host. A phone that is itself sending may have to
 * give that up when an offer arrives.
 */
import type { WatchIntent } from '../rules/intent';
import { CONNECT_WAIT_MS, rebaseOnClock, relayIsFor, SCREEN_FID } from '../rules/relay';
import type { ViewerMessage } from '../rules/relayMessages';
import { keepPick } from '../rules/subtitleChoice';
import type { RelaySignal, SubsPick, WatchEvent } from '../watch';
import type { Core, Person } from './core';
import { NO_SUBTITLES, type RelayRoad, type Sharing } from './relayRoad';

/** What a relay says once it has an id. */
export type Signal = Exclude<Extract<WatchEvent, { kind: 'relay' }>, { op: 'cant' }>;

/** Shows the picture that another phone sends. */
export function createRelayViewer(room: Core, road: RelayRoad, sharing: Sharing) {
  const { me, calls, act, is } = room;
  const { state, sendRelay, hostRelay, tellViewer, clearWait, fail, waitFor } = road;
  const isCircle = room.circle !== null;
  /** In a circle, whose picture is shown here. */
  let watched: Person | null = null;
  let isFetchingIce = false;

  function onOffer(event: Signal & { fid: string; sdp: string }, from: Person) {
    const { sid, fid, sdp } = event;
    if (!relayIsFor(event, me)) return;
    if (fid !== SCREEN_FID && !room.isTogether()) return; // it shows what the others watch
    const relay = state();
    // When two phones send at once, the smaller id wins. The phone sending "a1" ignores the offer
    // "b7", and the phone sending "b7" gives up its own and watches "a1", so both settle on one
    // picture without another message.
    if (relay.role === 'host' && relay.sid < sid) return;
    if (relay.role === 'host') {
      hostRelay({ op: 'stop', sid: relay.sid });
      clearWait();
      act.clearLegs();
    }
    // A further offer under the same id, say from a renewed connection, keeps the subtitles, the
    // screen state and the running wait.
    const isNew = relay.role !== 'viewer' || relay.sid !== sid;
    if (isNew) {
      watched = from;
      if (isCircle) room.peer.set(from.name);
      room.subtitles.set(NO_SUBTITLES);
    }
    act.stepRelay({ t: 'remote-offer', sid, fid });
    if (isNew) room.screen.set({ state: fid === SCREEN_FID ? 'waiting' : 'none', clock: null });
    room.relayNote.set(null);
    tellViewer({ op: 'offer', sid, fid, sdp });
    void fetchIce();
    // This must follow the step above, since waitFor takes the relay's id from the state.
    if (isNew) waitFor(CONNECT_WAIT_MS);
  }

  async function fetchIce() {
    if (room.ice.get() || isFetchingIce) return;
    isFetchingIce = true;
    // A failed read gives an empty list. That still counts as an answer in the test above, because
    // an empty array is truthy.
    room.ice.set(await calls.readIce().catch(() => []));
  }

  function onHostsWord(event: Signal, from: Person, fid: string) {
    if (event.op === 'clock' && fid === SCREEN_FID) sharing.onClock(event, from.userId);
    else if (event.op === 'clock') followClock(event, from.userId);
    else if (event.op === 'cue') room.subtitles.set({ ...room.subtitles.get(), cue: event.text });
    else if (event.op === 'subs') {
      const { tracks, cur, dom } = event;
      const list = { tracks, cur, dom };
      const { pick } = room.subtitles.get();
      // The earlier choice may not fit the new list. If it changes, the host is told as well.
      const kept = keepPick(pick, list);
      room.subtitles.set({ ...room.subtitles.get(), list });
      if (kept !== pick) chooseSubs(kept);
    }
  }

  function followClock(clock: Extract<RelaySignal, { op: 'clock' }>, from: string) {
    const next: WatchIntent | null = rebaseOnClock(is.intent, clock, from, Date.now());
    // The new intent is set before its playing state is read below; a null leaves the present one
    // in force.
    if (next) act.setIntent(next);
    room.position.set(clock.at);
    // An unknown length leaves the last known one standing.
    if (clock.d !== null) room.duration.set(clock.d);
    room.playing.set(is.intent.playing);
    if (is.intent.playing) is.touched = true;
    room.ready.set(true);
  }

  function onViewer(message: ViewerMessage) {
    const relay = state();
    const { sid } = message;
    if (relay.role !== 'viewer' || relay.sid !== sid) return;
    if (message.op === 'answer') return sendRelay({ op: 'answer', sid, fid: message.fid, sdp: message.sdp });
    // What is neither an answer nor a state is a failure, and anything but "black" is reported as
    // "viewer".
    if (message.op !== 'state') return fail(sid, message.op === 'black' ? 'black' : 'viewer');
    const { st } = message;
    if (st === 'failed') fail(sid, 'network');
    if (st !== 'connected') return;
    act.stepRelay({ t: 'connected', sid });
    room.ready.set(true);
  }

  function chooseSubs(pick: SubsPick) {
    // The choice is kept even when no relay runs, but is sent just while this phone is watching
    // one.
    room.subtitles.set({ ...room.subtitles.get(), pick });
    const relay = state();
    if (relay.role === 'viewer') sendRelay({ op: 'subpick', sid: relay.sid, pick });
  }

  // Given as a function because the person changes with each new relay; a plain value would stay
  // null.
  return { onOffer, onHostsWord, onViewer, chooseSubs, watched: () => watched };
}
