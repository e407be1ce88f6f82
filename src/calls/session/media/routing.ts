import { reported } from '@/backend/client/report';
import type { AudioRoute, RouteStatus } from '@/platform/sound/audioRoutes';
import type { SessionCore } from '../sessionCore';
import { parseTelecomAudio, privateRoute, routeAfterChange } from './routeRules';

/** Where a call's sound goes. */
export type Routing = {
  /** Takes the phone's sound over, once the microphone is open. */
  start(): void;
  /** The user's choice. */
  setRoute(route: AudioRoute): void;
  setSpeaker(on: boolean): void;
  /** Takes the sound anew and looks for headsets again. It goes to the wanted one once that is found. */
  reopen(wanted?: AudioRoute | null): void;
  /** Hears where the phone's telecom service sends the sound. */
  hearTelecom(report: unknown): void;
  /** Gives the sound back, after the busy tone if that is asked for. Answers whether it had been taken. */
  end(options: { busyTone: boolean }): boolean;
};

export function createRouting(core: SessionCore): Routing {
  const { callAudio, telecomRoute } = core.phone;
  /** Stops following the phone's audio devices. Null while the call doesn't have the sound. */
  let unfollow: (() => void) | null = null;
  /** The telecom service decides from its first word on, and the phone's devices are no longer asked. */
  let isTelecom = false;
  let chosenAt: number | null = null;
  let lost: AudioRoute | null = null;
  const vanishedAt = new Map<AudioRoute, number>();

  function show({ routes, selected }: RouteStatus) {
    core.set({ routes, route: selected, ...(selected && { speaker: selected === 'speaker' }) });
  }

  function hearDevices(status: RouteStatus) {
    if (core.isOver() || isTelecom || status.routes.length === 0) return;
    const { routes: before, route, speaker } = core.state();
    const { routes: after } = status;
    const current = route ?? (speaker ? 'speaker' : 'earpiece');
    const now = Date.now();
    for (const gone of before) if (!after.includes(gone)) vanishedAt.set(gone, now);
    show(status);
    const next = routeAfterChange(before, after, current, { now, chosenAt, vanishedAt, lost });
    if (!next) return;
    if (!after.includes(current) && current !== 'speaker') lost = current;
    else if (next === lost) lost = null;
    move(next);
  }

  function move(route: AudioRoute) {
    if (!unfollow) return;
    core.set({ route, speaker: route === 'speaker' });
    if (isTelecom) return telecomRoute(route);
    callAudio.choose(route).then(hearDevices).catch(reported('call.route'));
  }

  function start() {
    const { kind, speaker } = core.state();
    unfollow?.();
    unfollow = callAudio.onRoutes(hearDevices);
    callAudio.start(kind);
    callAudio.forceSpeaker(speaker);
  }

  function setRoute(route: AudioRoute) {
    chosenAt = Date.now();
    lost = null;
    move(route);
  }

  return {
    start,
    setRoute,
    setSpeaker(on) {
      const { routes } = core.state();
      if (routes.length > 0) return setRoute(on ? 'speaker' : privateRoute(routes));
      if (unfollow) callAudio.forceSpeaker(on); // otherwise the start does it
      core.set({ speaker: on });
    },
    reopen(wanted = 'bluetooth') {
      if (!unfollow || core.isOver()) return;
      if (isTelecom) {
        if (wanted && core.state().routes.includes(wanted)) setRoute(wanted);
        return;
      }
      callAudio.stop();
      core.set({ routes: [], route: null });
      lost = wanted;
      chosenAt = Date.now(); // no other headset takes it from there
      start();
    },
    hearTelecom(report) {
      if (!unfollow || core.isOver()) return;
      const status = parseTelecomAudio(report);
      if (status.routes.length === 0) return;
      const isFirst = !isTelecom;
      isTelecom = true;
      show({ ...status });
      const { kind, mode } = core.state();
      const wantsSpeaker = kind === 'video' || mode === 'group';
      if (!isFirst || !wantsSpeaker || status.selected === 'speaker') return;
      if (privateRoute(status.routes) === 'earpiece') move('speaker');
    },
    end({ busyTone }) {
      if (!unfollow) return false;
      unfollow();
      unfollow = null;
      callAudio.stop({ busyTone });
      return true;
    },
  };
}
