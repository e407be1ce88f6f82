/*
 * Holds the ground that both ends of a relay share: changing its state, sending signals,
 * commanding whatever sends or shows the picture, and ending it. Each change of state goes through
 * stepRelay, which also tidies up timers, legs, screen sharing and subtitles to fit the new state.
 * The ways to end differ in who hears of it and what note is shown, but each stops the local end
 * first, while the role still tells which end that is. One timer guards the relay as a whole.
 */
import { relayFailLine, relaySid, type RelayStep, relayStep, screenShareHelps } from '../rules/relay';
import type { RelayCommand, ViewerCommand } from '../rules/relayMessages';
import type { RelayFailure, RelaySignal } from '../watch';
import type { Acts, Core } from './core';

export const NO_SUBTITLES = { list: null, cue: '', pick: 'same' } as const;

type Timer = ReturnType<typeof setTimeout>;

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

/** Where a relay stands, what it says to its two ends, and how it ends. */
export function createRelayRoad(room: Core, sharing: Sharing) {
  const { act, is } = room;
  const isCircle = room.circle !== null;
  let wait: Timer | null = null;
  // The offer kept for a viewer page that hasn't arrived yet.
  let pending: ViewerCommand | null = null;

  const state = () => room.relay.get();
  const isHost = () => state().role === 'host';
  // The null test matters: with no sharing and no relay both ids are null, and comparing them
  // alone would give true.
  const isScreen = () => sharing.sid() !== null && sharing.sid() === relaySid(state());

  function sendRelay(signal: RelaySignal) {
    // Offers and clocks need the right to control the room. Answers, stops, failures and subtitles
    // go out without it.
    const isControl = signal.op === 'offer' || signal.op === 'clock';
    if (!isControl || room.mayControl.get()) act.say({ kind: 'relay', ...signal });
  }

  /** Tells whatever sends: the screen or the page. */
  function hostRelay(command: RelayCommand) {
    // The command's own id picks the receiver, so a command for any relay other than the shared
    // screen's goes to the page.
    if (sharing.sid() !== command.sid) return is.player?.relay?.(command);
    if (command.op === 'answer') sharing.answer(command.sdp, command.vid);
    else if (command.op === 'stop' && command.vid !== undefined) sharing.drop(command.vid);
    else if (command.op === 'stop') sharing.stop();
  }

  function tellViewer(command: ViewerCommand) {
    // Before the page is there, an offer replaces the one waiting and a stop removes it. An offer
    // followed by a stop thus leaves nothing to show.
    if (is.viewer) is.viewer.command(command);
    else pending = command.op === 'offer' ? command : null;
  }

  const stopMine = (sid: string) => (isHost() ? hostRelay({ op: 'stop', sid }) : tellViewer({ op: 'stop' }));

  function clearWait() {
    if (wait !== null) clearTimeout(wait);
    wait = null;
  }

  function stepRelay(step: RelayStep) {
    const before = state();
    const next = relayStep(before, step);
    // A step that gives back the same state object has no effects at all, so repeating one does no
    // harm here.
    if (next === before) return;
    if (before.role === 'viewer' && next.role !== 'viewer') {
      // the film goes on here where the picture was
      const opened = room.opened.get();
      // This phone's own film takes over at the place the picture had reached, and isn't ready
      // until it has loaded.
      if (opened) room.opened.set({ ...opened, start: room.position.get() });
      room.ready.set(false);
    }
    room.relay.set(next);
    if (next.role === 'off' || next.phase === 'live') clearWait();
    if (next.role === 'off') act.clearLegs();
    // A screen shared under another id than the new state's is stopped, so it can't outlast its
    // relay.
    if (sharing.sid() !== null && sharing.sid() !== relaySid(next)) sharing.stop();
    if (next.role !== 'viewer') {
      room.subtitles.set(NO_SUBTITLES);
      room.screen.set({ state: 'none', clock: null });
      pending = null;
    }
  }

  function note(why: RelayFailure, side: 'host' | 'viewer') {
    const text = relayFailLine(why, side === 'host' && isCircle ? 'everyone' : room.peer.get(), side);
    room.relayNote.set({ text, screenHelps: side === 'host' && screenShareHelps(why) });
  }

  const noteText = (text: string) => room.relayNote.set({ text, screenHelps: false });

  /** It failed here: the other side hears why. */
  function fail(sid: string, why: RelayFailure) {
    // Read first, because the step below can take the role away, and the note would then speak to
    // the wrong side.
    const side = isHost() ? 'host' : 'viewer';
    stopMine(sid);
    stepRelay({ t: 'fail', sid, why });
    sendRelay({ op: 'fail', sid, why });
    note(why, side);
  }

  function waitFor(ms: number) {
    clearWait();
    const sid = relaySid(state());
    if (sid === null) return;
    wait = setTimeout(() => {
      wait = null;
      const side = isHost() ? 'host' : 'viewer';
      const before = state();
      if (relaySid(before) !== sid) return;
      // The timeout is first tried on the state without storing it. If it wouldn't turn the relay
      // off with a reason, nothing is stopped and nobody is told.
      const after = relayStep(before, { t: 'timeout', sid });
      if (after.role !== 'off' || !after.failed) return;
      stopMine(sid);
      stepRelay({ t: 'timeout', sid });
      sendRelay({ op: 'fail', sid, why: after.failed });
      note(after.failed, side);
    }, ms);
  }

  function endRelay(tell: boolean, isPressed = false) {
    clearWait();
    const sid = relaySid(state());
    // With no relay running there is nothing to end and no signal goes out, so callers needn't
    // check first.
    if (sid === null) return;
    stopMine(sid);
    act.clearLegs();
    if (tell) sendRelay({ op: 'stop', sid, ...(isPressed && { pressed: true }) });
    stepRelay({ t: 'stop' });
  }

  Object.assign(act, { endRelay, stepRelay } satisfies Partial<Acts>);

  return {
    state,
    isHost,
    isScreen,
    sendRelay,
    hostRelay,
    tellViewer,
    stopMine,
    clearWait,
    note,
    noteText,
    fail,
    waitFor,
    /** Takes the page that shows the picture, and gives it the command that has waited for it. */
    takeViewer(viewer: Core['is']['viewer']) {
      is.viewer = viewer;
      const command = pending;
      if (!viewer || !command) return;
      // Emptied before it is handed over, so a page that comes later doesn't get the same offer
      // again.
      pending = null;
      viewer.command(command);
    },
  };
}

export type RelayRoad = ReturnType<typeof createRelayRoad>;
