/*
 * Turns the state of a call into orders for the phone's notice and small window, and the buttons
 * there into orders for the call. A change of the call, its target or the surroundings runs
 * follow, which works everything out anew and passes on only what differs from the last time.
 * Nothing is told before show has been called once.
 */
import type { Calls } from '../CallContext';
import { callLayout, hasPicture } from '../kit/seats';
import { onWindowAction, setWindow, setWindowClock, showCallService, stopCallService } from '../phone/callService';
import type { CallPhase } from '../session/callState';
import * as rules from './windowRules';

/** What of the app shows in the phone's own notice and window. */
type Around = {
  isInWindow: boolean;
  /** A call's screen is in front. */
  isCallShown: boolean;
  /** Of a couple's call. */
  colour: string | undefined;
  clockColour: string;
  pageColour: string;
};

/** Keeps the phone's notice of a call, and the small window, in step with the call. */
export function createPhoneBridge(calls: Calls) {
  let around: Around | null = null;
  let since = 0;
  let notice: rules.Notice | null = null;
  let told: { clock?: string; window?: string; inside?: string } = {};

  /** Tells the phone only what has changed. */
  function once(what: keyof typeof told, values: readonly unknown[], tell: () => void) {
    // Noted before tell runs, so that if tell changes a store and follow runs again within it, the
    // same values are not told twice.
    const text = JSON.stringify(values);
    if (told[what] === text) return;
    told[what] = text;
    tell();
  }

  function follow() {
    const state = calls.state.get();
    if (!around) return;
    const { isInWindow, isCallShown, colour, clockColour, pageColour } = around;
    const phase: CallPhase | undefined = state?.phase;
    // While connected, the first value is kept. Working it out at each change would shift it by
    // some milliseconds and renew the notice each time.
    if (!state?.everConnected) since = 0; // a call that has moved into its circle begins anew
    else if (phase === 'connected') since ||= rules.connectedSince(state.seconds, Date.now());
    const cameraOn = state?.cameraOn ?? false;
    const peers = (state?.peers ?? []).map((peer) => ({ cameraOn: peer.cameraOn, picture: hasPicture(peer.stream) }));

    const next = rules.serviceFor(state, calls.target.get()?.name ?? '', since, callLayout(cameraOn, peers), colour);
    // With no notice before and none now, nothing changes, so the service is not stopped
    // needlessly.
    if (rules.serviceChanged(notice, next)) {
      notice = next;
      if (next) showCallService(next);
      else stopCallService();
    }
    const clock = rules.windowClock(state, since) ?? { since: 0, word: '' };
    once('clock', [clock, clockColour, pageColour], () => setWindowClock(clock, clockColour, pageColour));
    const isArmed = rules.windowArmed(state) && isCallShown;
    const picture = rules.windowPicture(peers, { cameraOn, picture: hasPicture(state?.local) });
    once('window', [isArmed, cameraOn, picture], () => setWindow(isArmed, cameraOn, rules.windowAspect(picture)));
    // The phase is part of the comparison, so the call is told again at each new phase, even if
    // the window has not changed.
    once('inside', [isInWindow, phase], () => calls.setInWindow(isInWindow));
  }

  function act(action: 'hangup' | 'camera') {
    const deed = rules.onWindowAction(action, calls.state.get());
    // A button pressed when the call is already over only clears the notice.
    if (!deed) stopCallService();
    else if ('end' in deed) calls.end('hung-up');
    else void calls.setCamera(deed.camera);
  }

  return {
    show(next: Around): void {
      around = next;
      follow();
    },
    start(): () => void {
      const releases = [calls.state.subscribe(follow), calls.target.subscribe(follow), onWindowAction(act)];
      follow();
      return () => {
        for (const release of releases) release();
        // Forgets what was told, so that a new start tells the phone everything again. The
        // surroundings are kept for it.
        [since, notice, told] = [0, null, {}];
        stopCallService();
        setWindow(false, false, rules.windowAspect('audio'));
      };
    },
  };
}
