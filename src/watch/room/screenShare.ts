/*
 * Runs the screen share of a room for the phone that shares and for the one that watches. Each
 * share gets a ScreenSender of its own, whose events go on to the relay or end the share, while
 * the relay reaches that sender through the sharing object. On the watching side, clocks that
 * arrive become the control state in room.screen, and a press there is sent back as a newer
 * version. The function that start returns stops the timer, the listeners and the sender.
 */
import { NOBODY_HERE } from '../rules/mesh';
import { CLOCK_EVERY_MS, newSid, SCREEN_FID } from '../rules/relay';
import { shareControls, sharePress, type ScreenClock } from '../rules/shareControls';
import type { Acts, Core } from './core';
import { highestVersion } from './versions';
import { createRelay } from './relay';
import type { Sharing } from './relayRoad';
import { ScreenSender, type SenderEvent } from './screenSender';
import type { WatchRoomActions } from './watchRoom';

/** In a room for two there is but one viewer, who needs no name. */
const PARTNER = 'partner';

/** Shares this phone's screen, and lets viewers of another's control the player there. */
export function createScreenShare(room: Core) {
  const { calls, act, is, me } = room;
  const isCircle = room.circle !== null;
  let sender: ScreenSender | null = null;

  const isSharing = () => {
    const relay = room.relay.get();
    // The sid is compared as well, because the relay may already host something other than this
    // sender's share.
    return sender !== null && relay.role === 'host' && relay.sid === sender.sid;
  };

  function stopSender() {
    sender?.stop();
    sender = null;
    room.sharing.set(null);
  }

  const sharing: Sharing = {
    sid: () => sender?.sid ?? null,
    answer: (sdp, vid = PARTNER) => void sender?.answer(sdp, vid),
    drop: (vid) => sender?.drop(vid),
    offerTo: (vid) => void sender?.offerTo(vid),
    stop: stopSender,
    clockFields: () => ({ item: room.opened.get() !== null, front: calls.isInFront() }),
    // A clock without item or front counts as if both were true.
    onClock({ at, playing, d, v, item = true, front = true }, from) {
      showClock({ at, playing, d, v, item, front, heardMs: Date.now() });
      // Only the version is taken over, so that the next decision made here is newer. With an
      // intent at 4 and a clock at 7, the intent moves to 7 and the next press is 8.
      if (v > is.intent.v) act.setIntent({ ...is.intent, v, by: from });
    },
  };
  const relay = createRelay(room, sharing);

  function showClock(clock: ScreenClock | null) {
    const now = room.relay.get();
    const watchingScreen = now.role === 'viewer' && now.fid === SCREEN_FID;
    const state = shareControls({ watchingScreen, clock, nowMs: Date.now() });
    const shown = room.screen.get();
    // Clocks are compared by identity. The regular call with the same clock therefore changes the
    // store only when time has changed the state.
    if (shown.state !== state || shown.clock !== clock) room.screen.set({ state, clock });
  }

  async function shareScreen() {
    // The same button ends a share that is running.
    if (isSharing()) return act.endRelay(true);
    room.relayNote.set(null);
    act.endRelay(true);
    const sid = newSid();
    act.stepRelay({ t: 'start', sid });
    const viewers = isCircle ? relay.mesh.addLegs(relay.mesh.inWatch(true)) : [PARTNER];
    if (viewers.length === 0) {
      act.stepRelay({ t: 'stop' });
      return room.relayNote.set({ text: NOBODY_HERE, screenHelps: false });
    }
    const mine = new ScreenSender(sid, onScreenEvent, calls.capture, calls.report);
    // Set before the wait for the ICE servers. If the share ends or a new one begins meanwhile,
    // sender is no longer mine, and the user isn't asked for a screen that nobody wants.
    sender = mine;
    room.sharing.set({ hasSound: false, muted: false });
    const ice = await calls.readIce().catch(() => []);
    if (sender === mine) await mine.start(ice, viewers);
  }

  function onScreenEvent(event: SenderEvent) {
    // Events of an earlier share may still arrive and must not end the present one.
    if (!sender || sender.sid !== event.sid) return;
    const now = room.sharing.get();
    // The microphone opens after the share was first shown, so the first event that follows brings
    // hasSound up to date.
    if (now && now.hasSound !== sender.hasSound) room.sharing.set({ ...now, hasSound: sender.hasSound });
    if (event.op === 'offer' || event.op === 'state') {
      return relay.onPageRelay(isCircle ? event : { ...event, vid: undefined });
    }
    if (event.op === 'ended') return act.endRelay(true);
    // In a circle one failed viewer loses only their own leg. When it was the last leg, or the
    // room is for two, the whole share ends below.
    if (event.op === 'broken' && isCircle && relay.mesh.legs.size > 1)
      return relay.mesh.dropLeg(event.vid, null, false);
    stopSender();
    act.stepRelay({ t: 'stop' });
    const whom = isCircle ? 'anyone' : room.peer.get();
    const text =
      event.op === 'refused'
        ? "Your screen wasn't shared. Try again, and allow it when Android asks."
        : `Your screen didn't reach ${whom}. Try again.`;
    room.relayNote.set({ text, screenHelps: false });
  }

  function screenPress(kind: 'toggle' | 'back' | 'forward') {
    const { clock } = room.screen.get();
    if (!clock || room.relay.get().role !== 'viewer' || !room.mayControl.get()) return;
    const nowMs = Date.now();
    const press = sharePress(clock, kind, nowMs);
    // Newer than whatever this phone has decided, been shown or noted: with 5, 7 and 6 the press
    // becomes 8.
    const v = Math.max(is.intent.v, clock.v, highestVersion(room.roomId)) + 1;
    act.setIntent({ playing: press.playing, at: press.at, v, by: me, stampMs: nowMs });
    act.say({ kind: press.kind, at: press.at, v });
    // Shows the press at once, without waiting for the next clock from the sharing phone.
    showClock({ ...clock, at: press.at, playing: press.playing, v, heardMs: nowMs });
  }

  const actions: Pick<WatchRoomActions, 'shareScreen' | 'setMuted' | 'screenPress'> = {
    shareScreen,
    screenPress,
    setMuted(muted) {
      sender?.setMuted(muted);
      const now = room.sharing.get();
      if (now) room.sharing.set({ ...now, muted });
    },
  };

  // Other parts of the room reach these through act: a change to watching alone asks isSharing
  // before it ends a relay.
  Object.assign(act, { shareScreen, isSharing } satisfies Partial<Acts>);
  return {
    relay,
    actions,
    start() {
      const ends = relay.start();
      const clocks = setInterval(() => {
        if (isSharing()) act.sendClock(false);
        // The state depends on the clock's age, so it is worked out again even when nothing new
        // was heard.
        showClock(room.screen.get().clock);
      }, CLOCK_EVERY_MS);
      const release = calls.onFrontChange(() => isSharing() && act.sendClock(true));
      return () => {
        ends();
        clearInterval(clocks);
        release();
        stopSender();
      };
    },
  };
}
