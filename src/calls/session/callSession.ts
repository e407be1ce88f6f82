import { callCue, soundsOn } from '@/backend/push/sounds';
import { createListeners } from '@/listeners';
import type { AudioRoute } from '@/platform/sound/audioRoutes';
import type { Track } from '@/platform/sound/webrtc.types';
import { isOver, type PhaseEvent, transition } from './callPhase';
import type { CallRoad } from './callRoad';
import { asCallSignal, type Said } from './callSignal';
import type { CallState } from './callState';
import { createHearing } from './hearing';
import { CallCancelled, createInbox } from './joinInbox';
import type { Link } from './link';
import { createLinks } from './links';
import { MediaRefused } from './mediaRefused';
import { createLevels } from './media/levels';
import { createPicture } from './media/picture';
import { createRouting } from './media/routing';
import { videoConstraints } from './media/videoTuning';
import { createNegotiation } from './negotiation';
import { createPeek } from './peek';
import { createRecovery } from './recovery';
import { createRenewal } from './renewal';
import type { CallIdentity, SessionCore, SessionPhone } from './sessionCore';
import { shownPicture } from './shownPicture';

const CONNECT_TIMEOUT_MS = 30_000;
/**
 * A hello can get lost, and whoever missed it would never link. In a circle two may miss one another while both talk to the
 * rest, so there it is said again and again, ever more seldom.
 */
const HELLO_AGAIN_MS = 6_000;
const HELLO_AT_LEAST_MS = 60_000;

type Options = {
  callKey: string;
  me: CallIdentity;
  kind: 'audio' | 'video';
  mode?: 'direct' | 'group';
  role?: 'caller' | 'callee';
};

type End = {
  /** Whether the others are told. */
  bye?: boolean;
  /** Without the end tone, as when the user only moves into another call. */
  quiet?: boolean;
};

/**
 * One call on this phone: it opens the microphone, finds the other devices of the call and links to each of them. It ends
 * once, and lets go of all that it has opened.
 */
export function createCallSession(
  phone: SessionPhone,
  road: CallRoad,
  { callKey, me, kind, mode = 'direct', role = 'caller' }: Options,
) {
  const listeners = createListeners<[state: CallState]>();
  const all = new Map<string, Link>();
  const isVideo = kind === 'video';
  let held = false;
  let connecting: ReturnType<typeof setTimeout> | null = null;
  let clock: ReturnType<typeof setInterval> | undefined;
  let helloAgain: ReturnType<typeof setTimeout> | undefined;
  let releaseNetwork = () => {};
  let releasePhone = () => {};
  let relays = Promise.resolve();

  let state: CallState = {
    phase: 'idle',
    role,
    kind,
    mode,
    local: null,
    remote: null,
    peers: [],
    muted: false,
    cameraOn: isVideo,
    seconds: 0,
    everConnected: false,
    reason: null,
    facing: 'user',
    speaker: isVideo || mode === 'group',
    route: null,
    routes: [],
    videoUsed: isVideo,
    speaking: [],
  };

  function set(fields: Partial<CallState>) {
    state = { ...state, ...fields };
    listeners.tell(state);
  }

  /** Moves the call on to its next phase. False when that can't happen now. */
  function go(event: PhaseEvent, fields?: Partial<CallState>): boolean {
    const phase = transition(state.phase, event);
    if (phase && (fields || phase !== state.phase)) set({ ...fields, phase });
    return phase !== null;
  }

  const core: SessionCore = {
    me,
    phone,
    state: () => state,
    set,
    isOver: () => isOver(state.phase),
    still() {
      if (isOver(state.phase)) throw new CallCancelled();
    },
    local: null,
    links: all,
    send: (said: Said) => void road.say(callKey, { ...said, from: me.device }),
  };

  const routing = createRouting(core);
  const picture = createPicture(core, routing);
  const levels = createLevels(core);
  const peek = createPeek(core, road, picture);
  const negotiation = createNegotiation(core, road, callKey, {
    relays: () => relays,
    negotiating: () => void go('negotiating'),
    slot: (link) => void picture.place(link),
    failed: (link) => drop(link, 'failed'),
  });
  const links = createLinks(core, all, road, {
    up(link, isFirst) {
      recovery.end(link);
      if (!isFirst) return;
      renewal.forget(link.device);
      connected();
      for (const sender of link.connection.getSenders()) if (sender.track?.kind === 'video') void picture.cap(sender);
      picture.probe(link);
    },
    broken: (link) => recovery.begin(link),
    failed: (link) => drop(link, 'failed'),
    closed(link) {
      renewal.forget(link.device);
      recovery.publish();
    },
  });
  const recovery = createRecovery(core, { links, all, negotiation, road, giveUp: (link) => drop(link, 'failed') });
  const renewal = createRenewal(core, {
    all,
    close: links.close,
    giveUp: (link) => drop(link, 'failed'),
    gone: () => void (isAlone() && end('failed')),
    hello,
  });
  const hearing = createHearing(core, {
    all,
    links,
    negotiation,
    recovery,
    peek,
    drop,
    made(link) {
      renewal.expect(link);
      if (link.videoSlot) void picture.place(link);
    },
    waiting: () => void go('negotiating'),
    hello,
    end,
  });
  const inbox = createInbox(road, callKey, me.userId, (message) => {
    const heard = asCallSignal(message);
    if (heard) hearing.hear(heard);
  });

  /** Says who this phone is, to all or to one device that is to link anew. */
  function hello(to?: string) {
    const { userId, name } = me;
    core.send({ kind: 'hello', userId, name, ...shownPicture(state), ...(to && { to }) });
  }

  function greetAgain(ms: number) {
    helloAgain = setTimeout(() => {
      hello();
      if (mode === 'group') greetAgain(Math.min(2 * ms, HELLO_AT_LEAST_MS));
    }, ms);
  }

  /** Another call of the phone has the sound meanwhile. */
  function setHeld(on: boolean) {
    if (core.isOver()) return;
    held = on;
    applySound();
    links.setHeld(on);
  }

  /** Hears of what else the phone does during the call. */
  function followPhone() {
    let before: AudioRoute | null = null;
    const releaseSound = phone.callAudio.onInterruption((isInterrupted) => {
      if (isInterrupted === held) return;
      setHeld(isInterrupted);
      if (isInterrupted) before = state.route;
      else routing.reopen(before);
    });
    const releaseFront = phone.foreground.onFrontChange((isInFront) => {
      if (isInFront && state.cameraOn && core.local) phone.webrtc.wakeCamera(core.local);
    });
    return () => {
      releaseSound();
      releaseFront();
    };
  }

  /** The microphone is heard unless it is muted or the call is held, however late it was opened. */
  function applySound() {
    for (const track of core.local?.getAudioTracks() ?? []) track.enabled = !state.muted && !held;
  }

  async function openMedia() {
    const camera = isVideo ? videoConstraints() : undefined;
    relays = road.prefetchRelays(); // nobody waits for them before there is somebody to link to
    const opened = await phone.webrtc.openMedia({ microphone: true, camera });
    if (opened.status === 'denied') throw new MediaRefused(opened);
    const { stream } = opened;
    if (core.isOver()) {
      stream.getTracks().forEach((track: Track) => track.stop());
      throw new CallCancelled();
    }
    core.local = stream;
    applySound();
    routing.start();
    releasePhone = followPhone();
    set({ local: stream });
  }

  /** The first of the others is there. */
  function connected() {
    if (state.phase === 'connected' || !go('peerUp', { everConnected: true })) return;
    stopConnecting();
    const base = Date.now() - state.seconds * 1000;
    clock = setInterval(() => {
      const seconds = Math.floor((Date.now() - base) / 1000);
      if (seconds !== state.seconds) set({ seconds });
    }, 1000);
    levels.watch();
    releaseNetwork = phone.onNetworkChange(recovery.networkChanged);
  }

  function stopConnecting() {
    if (connecting) clearTimeout(connecting);
    connecting = null;
  }

  /** Whether nobody is left of those in a call that had come together. */
  const isAlone = () => all.size === 0 && state.phase === 'connected';

  /** Lets one of the others go. A one-to-one call ends with them, and a group call with the last of them. */
  function drop(link: Link, reason: string, bye = true) {
    if (all.get(link.device) !== link) return;
    links.close(link);
    if (core.isOver()) return;
    if (mode === 'direct') return end(reason, { bye });
    if (isAlone()) return end(reason === 'failed' ? reason : 'hung-up', { bye });
    if (reason === 'failed' && link.offers) renewal.begin(link.device);
  }

  function end(reason: string, { bye = true, quiet = false }: End = {}) {
    const { phase } = state;
    if (!go('end')) return;
    // The others know of this phone: whoever is called answers before they say hello, and the caller waits.
    const isKnown =
      ['signalling', 'connecting', 'connected'].includes(phase) || (role === 'callee' && phase !== 'idle');
    if (bye && isKnown) core.send({ kind: 'bye', reason, connected: state.everConnected });
    peek.close();
    stopConnecting();
    clearInterval(clock);
    clearTimeout(helloAgain);
    renewal.end();
    levels.end();
    releaseNetwork();
    releasePhone();
    const cue = quiet ? null : callCue(phase, 'ending', soundsOn());
    if (routing.end({ busyTone: cue === 'end' }) && cue === 'end') phone.haptic('light');
    core.local?.getTracks().forEach((track) => track.stop());
    core.local = null;
    picture.end();
    for (const link of all.values()) links.close(link);
    void inbox.close();
    go('released', { reason, local: null, remote: null, peers: [], speaking: [] });
  }

  /** Ends the call when somebody who is about to connect takes too long. */
  function expectAnswer() {
    if (connecting || core.isOver() || state.phase === 'connected') return;
    // A phone that was called may only be the slower one of two that answered, so it leaves without a word.
    connecting = setTimeout(() => end('failed', { bye: role === 'caller' }), CONNECT_TIMEOUT_MS);
  }

  async function place(): Promise<'open' | 'cancelled'> {
    if (!go('start')) return 'cancelled';
    try {
      await openMedia();
      go('mediaReady');
      await inbox.join();
      go('joined');
      hello();
      greetAgain(HELLO_AGAIN_MS);
      return 'open';
    } catch (error) {
      if (core.isOver()) return 'cancelled';
      end('failed');
      throw error;
    }
  }

  return {
    callKey,
    get snapshot() {
      return state;
    },
    /** Tells the state at once and after every change, until released. */
    subscribe(listener: (state: CallState) => void): () => void {
      const release = listeners.add(listener);
      listener(state);
      return release;
    },

    /** Settles once the others can hear of the call. Throws when the microphone or the way to them fails. */
    place,
    answer(): Promise<'open' | 'cancelled'> {
      expectAnswer();
      return place();
    },
    expectAnswer,
    end,

    setMuted(muted: boolean): void {
      set({ muted });
      applySound();
      if (muted) levels.silenceSelf();
    },
    setHeld,
    setCamera: picture.setCamera,
    setScreen: picture.setScreen,
    switchCamera: picture.switchCamera,
    setSpeaker: routing.setSpeaker,
    setRoute: (route: AudioRoute) => routing.setRoute(route),
    reopenAudio: () => routing.reopen(),
    telecomAudio: routing.hearTelecom,
    setInWindow: levels.setInWindow,
    /** Lets go of whoever is on no account to be heard any more. A one-to-one call ends with that. */
    dropUser(userId: string): void {
      for (const link of all.values()) if (link.userId === userId) drop(link, 'hung-up');
    },
  };
}

export type CallSession = ReturnType<typeof createCallSession>;
