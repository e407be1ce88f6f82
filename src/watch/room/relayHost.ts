/*
 * Runs the sending end of a relay: it asks the page for its picture and carries what the page
 * replies to the viewers. A start makes a new relay id, and the page's offers, connection states
 * and failures under that id then move the relay on. Several frames may reply, so the relay holds
 * to one frame id and turns the others away. In a circle the same messages carry a viewer id and
 * are settled leg by leg. Subtitles and the clock go out beside the picture.
 */
import type { PageEvents, PageSubsMessage } from '../players/player';
import { NOBODY_HERE } from '../rules/mesh';
import { CLOCK_EVERY_MS, CONNECT_WAIT_MS, newSid, OFFER_WAIT_MS } from '../rules/relay';
import type { PageRelayMessage } from '../rules/relayMessages';
import type { Acts, Core } from './core';
import type { Legs } from './relayLegs';
import type { RelayRoad, Sharing } from './relayRoad';

/** Of several frames in a page, one may have a picture to send when another has failed to. */
const SETTLE_MS = 1_500;

/** Sends the picture of this phone's page, or its screen, to the others. */
export function createRelayHost(room: Core, road: RelayRoad, mesh: Legs, sharing: Sharing) {
  const { act, is } = room;
  const { state, isScreen, sendRelay, hostRelay, noteText, fail, waitFor } = road;
  const { legs, addLegs, inWatch, legWait, dropLeg } = mesh;
  const isCircle = room.circle !== null;
  // Runs while a frame's failure may still be made good by another frame's offer.
  let settling: ReturnType<typeof setTimeout> | null = null;
  let lastClockMs = 0;

  function settled() {
    if (settling !== null) clearTimeout(settling);
    settling = null;
  }

  function sendMyPlayer() {
    room.relayNote.set(null);
    const isPage = room.opened.get()?.show.kind === 'page' && room.page.get().video === true;
    // Without a page video, or with a player that can't relay, the screen is shared instead.
    if (!isPage || !is.player?.relay) return void act.shareScreen();
    act.endRelay(true);
    settled();
    const sid = newSid();
    // This step must come before addLegs, which gives an empty list unless this phone is already
    // host. The earlier relay is ended first, while its own id is still in the state.
    act.stepRelay({ t: 'start', sid });
    if (isCircle) {
      const viewers = addLegs(inWatch(false));
      if (viewers.length === 0) {
        act.stepRelay({ t: 'stop' });
        return noteText(NOBODY_HERE);
      }
      // Three viewers mean three starts with the same relay id and different viewer ids.
      for (const vid of viewers) is.player.relay({ op: 'start', sid, vid });
    } else is.player.relay({ op: 'start', sid });
    waitFor(OFFER_WAIT_MS);
  }

  function onPageRelay(message: PageRelayMessage) {
    const { sid, fid, vid, op } = message;
    const relay = state();
    if (relay.role !== 'host' || relay.sid !== sid) return;
    if (relay.fid !== null && relay.fid !== fid) {
      // A second frame that offers is told to stop, so it doesn't go on sending beside the chosen
      // one.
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
        mesh.connected(leg);
        act.stepRelay({ t: 'connected', sid });
      }
      return;
    }
    if (op === 'state') {
      if (message.st === 'connected') act.stepRelay({ t: 'connected', sid });
      else if (message.st === 'failed') fail(sid, 'network');
      return;
    }
    if (relay.fid !== null) return fail(sid, message.why);
    // With no frame chosen yet, a failure waits 1500 ms. If one frame fails at 0 ms and another
    // offers at 900, the offer cancels the timer and the relay goes on. A further failure at 600
    // neither restarts the timer nor replaces its reason.
    settling ??= setTimeout(() => {
      settling = null;
      const now = state();
      if (now.role === 'host' && now.sid === sid && (now.fid === null || now.fid === fid)) fail(sid, message.why);
    }, SETTLE_MS);
  }

  function onPageOffer(message: Extract<PageRelayMessage, { op: 'offer' }>, before: 'starting' | 'offered' | 'live') {
    const { sid, fid, vid, sdp } = message;
    settled();
    if (isCircle && vid !== undefined) {
      const leg = legs.get(vid);
      // The viewer may have been dropped while the page was preparing the offer.
      if (!leg) return hostRelay({ op: 'stop', sid, vid });
      act.stepRelay({ t: 'offered', sid, fid });
      sendRelay({ op: 'offer', sid, fid, sdp, to: vid });
      // A new offer to a live leg leaves it live and starts no timeout for it.
      if (leg.phase !== 'live') {
        leg.phase = 'offered';
        legWait(vid);
      }
    } else {
      act.stepRelay({ t: 'offered', sid, fid });
      sendRelay({ op: 'offer', sid, fid, sdp });
    }
    // The first offer swaps the wait for an offer for the wait for a connection. Later ones, such
    // as those for latecomers, don't restart it.
    if (before === 'starting') waitFor(CONNECT_WAIT_MS);
  }

  function onPageSubs(message: PageSubsMessage) {
    const relay = state();
    const isOurs = relay.role === 'host' && !isScreen() && relay.sid === message.sid;
    if (!isOurs || (relay.fid !== null && relay.fid !== message.fid)) return;
    const { sid } = relay;
    if (message.op === 'cue') {
      // A cue made for one viewer goes to that viewer; when this is false, the spread adds
      // nothing.
      const to = isCircle && message.vid !== undefined && { to: message.vid };
      return sendRelay({ op: 'cue', sid, text: message.text, ...to });
    }
    sendRelay({ op: 'subs', sid, tracks: message.tracks, cur: message.cur, dom: message.dom });
  }

  function sendClock(force: boolean) {
    const relay = state();
    if (relay.role !== 'host' || relay.phase === 'starting') return;
    const nowMs = Date.now();
    if (!force && nowMs - lastClockMs < CLOCK_EVERY_MS) return;
    // A forced clock counts too, so the next regular one is due a full interval after it.
    lastClockMs = nowMs;
    const place = { at: room.position.get(), playing: room.playing.get(), d: room.duration.get(), v: is.intent.v };
    sendRelay({ op: 'clock', sid: relay.sid, ...place, ...(isScreen() && sharing.clockFields()) });
  }

  Object.assign(act, { sendMyPlayer, sendClock } satisfies Partial<Acts>);
  const pageEvents: Pick<PageEvents, 'onRelay' | 'onSubs'> = { onRelay: onPageRelay, onSubs: onPageSubs };
  return { pageEvents, sendMyPlayer, onPageRelay, settled };
}
