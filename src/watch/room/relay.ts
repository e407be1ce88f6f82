/*
 * Joins the parts of a relay over one room and routes the others' signals to whichever end this
 * phone plays. The relay's state in the room decides the path: a host passes answers and subtitle
 * picks to its page or screen, and a viewer follows the host's clock and subtitles. A timer looks
 * whether the film fails to play here and, if so, tells the room once. The parts also reach each
 * other through functions they place on the shared act object, so all of them must be created
 * before any relay step runs.
 */
import { partnerHere } from '../rules/intent';
import { relayIsFor, shouldSayCant } from '../rules/relay';
import type { WatchEvent } from '../watch';
import type { Acts, Core, Person } from './core';
import { createRelayHost } from './relayHost';
import { createLegs } from './relayLegs';
import { createRelayRoad, type Sharing } from './relayRoad';
import { createRelayViewer, type Signal } from './relayViewer';
import type { WatchRoomActions } from './watchRoom';

const CANT_EVERY_MS = 2_000;

/** Lets those see a film whose phones can't play it: one phone sends its picture, and the others show that. */
export function createRelay(room: Core, sharing: Sharing) {
  const { me, act, is } = room;
  const isCircle = room.circle !== null;
  // The road comes first because the other parts take it as an argument. It reaches the legs the
  // other way round, through act.clearLegs, which createLegs puts there.
  const road = createRelayRoad(room, sharing);
  const mesh = createLegs(room, road, sharing);
  const host = createRelayHost(room, road, mesh, sharing);
  const viewer = createRelayViewer(room, road, sharing);
  const { state, isScreen, sendRelay, hostRelay, stopMine, note, noteText } = road;
  let hasSaidCant = false;

  // A "cant" has no relay id and an offer may bring a new one, so both are handled before the id
  // check. Everything else must name the relay now running, so a late word about an earlier one is
  // dropped.
  function onRelay(event: Extract<WatchEvent, { kind: 'relay' }>) {
    const from: Person = { userId: event.by, name: event.name };
    if (event.op === 'cant') return room.cantPlay.set({ ...room.cantPlay.get(), who: from });
    if (event.op === 'offer') return viewer.onOffer(event, from);
    const relay = state();
    if (relay.role === 'off' || event.sid !== relay.sid) return;
    const { sid } = relay;
    if (isCircle && relay.role === 'host') {
      // Each viewer in a circle is known by their leg, and a sender without one is ignored. This
      // branch returns before onEnded, for there one viewer's stop would end the relay for all of
      // them.
      if (!mesh.legs.has(from.userId)) return;
      const vid = from.userId;
      if (event.op === 'answer' && event.fid === relay.fid) {
        hostRelay({ op: 'answer', sid, fid: event.fid, sdp: event.sdp, vid });
      } else if (event.op === 'stop') {
        mesh.stopped(vid, event.pressed === true);
      } else if (event.op === 'fail') mesh.dropLeg(vid, event.why, false);
      else if (event.op === 'subpick' && !isScreen()) is.player?.subs?.({ sid, pick: event.pick, vid });
      return;
    }
    if (isCircle && ((viewer.watched() ?? from).userId !== from.userId || !relayIsFor(event, me))) return;
    if (relay.role === 'host') onViewersWord(event, from, relay.fid);
    else {
      viewer.onHostsWord(event, from, relay.fid);
      onEnded(event, from, 'viewer');
    }
  }

  function onViewersWord(event: Signal, from: Person, fid: string | null) {
    const { sid } = event;
    if (event.op === 'answer' && event.fid === fid) hostRelay({ op: 'answer', sid, fid: event.fid, sdp: event.sdp });
    else if (event.op === 'subpick' && !isScreen()) is.player?.subs?.({ sid, pick: event.pick });
    else onEnded(event, from, 'host');
  }

  function onEnded(event: Signal, from: Person, side: 'host' | 'viewer') {
    const { sid } = event;
    if (event.op !== 'stop' && event.op !== 'fail') return;
    // The stop goes out before the step, since stopMine picks page or viewer by the role still
    // held.
    stopMine(sid);
    if (event.op === 'stop') {
      act.stepRelay({ t: 'remote-stop', sid });
      noteText(`${from.name} ${side === 'host' ? 'stopped watching your player.' : 'stopped sending their player.'}`);
    } else {
      act.stepRelay({ t: 'remote-fail', sid, why: event.why });
      note(event.why, side);
    }
  }

  /** Whoever is no longer in the room sees nothing more of it, for the phones are joined directly. */
  function dropStrangers(blocked?: string) {
    const known = new Set(room.members.get().map(({ userId }) => userId));
    // An empty member list changes nothing here; otherwise every leg would be dropped.
    if (known.size === 0) return;
    if (blocked !== undefined) known.delete(blocked);
    for (const vid of mesh.legs.keys()) if (!known.has(vid)) mesh.dropLeg(vid, null, true);
    const watched = viewer.watched();
    // In a room for two, two members with one of them blocked leave 1, which is below 2, so the
    // relay ends. The role is tested next because the watched person stays set after a relay is
    // over.
    const isAlone = !isCircle && known.size < 2;
    if (isAlone || (state().role === 'viewer' && watched && !known.has(watched.userId))) act.endRelay(true);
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
    // Both tests use the same moment, taken once in the facts.
    if (room.opened.get() && partnerHere(is.lastHeardMs, facts.nowMs) && shouldSayCant(facts)) sayCant();
  }

  const actions: Pick<
    WatchRoomActions,
    'takeViewer' | 'onViewer' | 'sendMyPlayer' | 'endRelay' | 'askToSend' | 'chooseSubs'
  > = {
    takeViewer: road.takeViewer,
    onViewer: viewer.onViewer,
    chooseSubs: viewer.chooseSubs,
    sendMyPlayer: host.sendMyPlayer,
    // The second argument marks the stop as pressed by hand, so a circle's host won't ask this
    // viewer again during that relay. The call in dropStrangers leaves it out.
    endRelay: (tell) => act.endRelay(tell, true),
    askToSend() {
      if (room.cantPlay.get().asked) return;
      room.cantPlay.set({ ...room.cantPlay.get(), asked: true });
      room.relayNote.set(null);
      // If the timer has already said it, nothing more is sent, but the room still shows it as
      // asked.
      sayCant();
    },
  };

  Object.assign(act, {
    onRelay,
    dropStrangers,
    forgetFailures() {
      // Without this reset, a later failure would go unsaid, by the timer as well as by hand.
      hasSaidCant = false;
      is.hasFailed = false;
      is.noVideoSinceMs = null;
      room.cantPlay.set({ who: null, asked: false });
      room.relayNote.set(null);
    },
  } satisfies Partial<Acts>);

  return {
    actions,
    pageEvents: host.pageEvents,
    onPageRelay: host.onPageRelay,
    mesh,
    start() {
      const looks = setInterval(lookWhetherItPlays, CANT_EVERY_MS);
      return () => {
        clearInterval(looks);
        host.settled();
      };
    },
  };
}
