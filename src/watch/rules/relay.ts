import type { RelayFailure, RelaySignal } from '../watch';
import type { WatchIntent } from './intent';

/** Whether this phone sends the picture of its page or screen, watches another's, or neither. */
export type RelayState =
  | { role: 'off'; failed: RelayFailure | null; by: 'me' | 'them' | null }
  | { role: 'host'; sid: string; fid: string | null; phase: 'starting' | 'offered' | 'live' }
  | { role: 'viewer'; sid: string; fid: string; phase: 'answering' | 'live' };

export const RELAY_OFF: RelayState = { role: 'off', failed: null, by: null };

/** Stands for the frame of a page when it is the phone's whole screen that is sent. */
export const SCREEN_FID = 'screen';

/** How long a page has to offer its picture, and how long that may then take to reach the others. */
export const OFFER_WAIT_MS = 8_000;
export const CONNECT_WAIT_MS = 25_000;
/** The longest wait for the addresses that an offer or an answer names. */
export const GATHER_MS = 3_000;
export const CLOCK_EVERY_MS = 2_000;

const CANT_AFTER_MS = 10_000;
const SID_LENGTH = 12;

export const relaySid = (state: RelayState): string | null => (state.role === 'off' ? null : state.sid);

export function newSid(random: () => number = Math.random): string {
  return Array.from({ length: SID_LENGTH }, () => Math.floor(random() * 36).toString(36)).join('');
}

/** A signal that names nobody is for everybody who hears it. */
export const relayIsFor = (signal: RelaySignal, me: string): boolean => !('to' in signal) || signal.to === me;

export type RelayStep =
  | { t: 'start'; sid: string }
  | { t: 'offered' | 'remote-offer'; sid: string; fid: string }
  | { t: 'connected' | 'remote-stop' | 'timeout'; sid: string }
  | { t: 'fail' | 'remote-fail'; sid: string; why: RelayFailure }
  | { t: 'stop' };

/** The state after a step. One that changes nothing answers the very same state. */
export function relayStep(state: RelayState, step: RelayStep): RelayState {
  if (step.t === 'stop') return state.role === 'off' && !state.failed ? state : RELAY_OFF;
  const { t, sid } = step;
  if (t === 'start') return { role: 'host', sid, fid: null, phase: 'starting' };
  if (t === 'remote-offer') return afterOffer(state, sid, step.fid);
  if (state.role === 'off' || state.sid !== sid) return state;
  switch (t) {
    case 'offered':
      if (state.role !== 'host' || state.fid === step.fid || state.fid !== null) return state;
      return { ...state, fid: step.fid, phase: state.phase === 'live' ? 'live' : 'offered' };
    case 'connected':
      return state.phase === 'live' ? state : { ...state, phase: 'live' };
    case 'fail':
      return { role: 'off', failed: step.why, by: 'me' };
    case 'remote-fail':
      return { role: 'off', failed: step.why, by: 'them' };
    case 'remote-stop':
      return RELAY_OFF;
    case 'timeout': {
      if (state.phase === 'live') return state;
      return { role: 'off', failed: state.phase === 'starting' ? 'no-video' : 'network', by: 'me' };
    }
  }
}

/** Of two who send at once, the one whose relay sorts first goes on. The other becomes a viewer. */
function afterOffer(state: RelayState, sid: string, fid: string): RelayState {
  if (state.role === 'host' && state.sid < sid) return state;
  if (state.role !== 'viewer' || state.sid !== sid) return { role: 'viewer', sid, fid, phase: 'answering' };
  return state.fid === fid ? state : { ...state, fid };
}

type RelayClock = Extract<RelaySignal, { op: 'clock' }>;

/** What a viewer's intent becomes by the clock of whoever sends the picture; null when it is newer than that. */
export function rebaseOnClock(
  intent: WatchIntent,
  { at, playing, v }: Pick<RelayClock, 'at' | 'playing' | 'v'>,
  by: string,
  stampMs: number,
): WatchIntent | null {
  if (v < intent.v) return null;
  return { at, playing, v, by: v === intent.v ? intent.by : by, stampMs };
}

type Facts = {
  together: boolean;
  relaying: boolean;
  alreadySaid: boolean;
  /** This phone's player has. */
  failed: boolean;
  noVideoSinceMs: number | null;
  partnerPlaying: boolean;
  nowMs: number;
};

/** Whether this phone should say that it can't play what the others watch. */
export function shouldSayCant(facts: Facts): boolean {
  if (!facts.together || facts.relaying || facts.alreadySaid) return false;
  if (facts.failed) return true;
  const { noVideoSinceMs, partnerPlaying, nowMs } = facts;
  return partnerPlaying && noVideoSinceMs !== null && nowMs - noVideoSinceMs >= CANT_AFTER_MS;
}

const VIEWER_LINES = {
  drm: "<name> can't send this one: the site locks its video (DRM), and Android blacks out any copy of it. Nothing can get round that.",
  'cross-origin': "<name>'s player can't be sent from this site. They can share their screen with you instead.",
  'no-video': "<name>'s page has no video playing to send yet.",
  network: "<name>'s player didn't reach this phone. Ask them to send it again.",
};

const HOST_LINES: Record<RelayFailure, string> = {
  drm: "This site locks its video (DRM). Android blacks out any copy of it, so it can't be sent to <name>, and sharing your screen would show them black too. Nothing can get round that.",
  black: "<name> sees only black: this site protects its video, so it can't be sent. Nothing can get round that.",
  'cross-origin': "This site won't let its player be copied. Share your screen instead and <name> sees it in Watch.",
  'no-capture': "This phone can't send its player. Share your screen instead and <name> sees it in Watch.",
  'no-video': 'Press play on the video in the page first, then send it.',
  viewer: "<name>'s phone couldn't show your player. Try again.",
  network: "Your player didn't reach <name>. Try again.",
};

/** Why a picture can't be sent or seen, in a sentence for that side. */
export function relayFailLine(why: RelayFailure, name: string, side: 'host' | 'viewer'): string {
  const line = side === 'host' ? HOST_LINES[why] : VIEWER_LINES[asViewerSees(why)];
  return line.replaceAll('<name>', () => name);
}

function asViewerSees(why: RelayFailure): keyof typeof VIEWER_LINES {
  if (why === 'black') return 'drm';
  if (why === 'no-capture') return 'cross-origin';
  return why === 'viewer' ? 'network' : why;
}

export const screenShareHelps = (why: RelayFailure): boolean => why === 'cross-origin' || why === 'no-capture';
