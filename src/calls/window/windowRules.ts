import { timerOf } from '../phone/callTimer';
import { isOver, statusWord } from '../session/callPhase';
import type { CallState } from '../session/callState';
import { RECONNECTING } from '../session/recoverRules';
import { isCallScreen, isUnderWay } from './hasStrip';

type Layout = 'audio' | 'video';
type Camera = { cameraOn: boolean; picture: boolean };
type Standing = Pick<CallState, 'phase' | 'role' | 'reconnecting'>;

/** The notice that the phone shows while a call rings or runs. */
export type Notice = {
  title: string;
  text: string;
  /** When the call connected (ms), 0 before that. */
  since: number;
  colour?: string;
};

/** Leaving the app may turn the call into a small window. */
export const windowArmed = (state: Pick<CallState, 'phase'> | null): boolean => state !== null && !isOver(state.phase);

export const windowPicture = (peers: readonly Camera[], mine?: Camera): Layout =>
  [...peers, ...(mine ? [mine] : [])].some(({ cameraOn, picture }) => cameraOn && picture) ? 'video' : 'audio';

export const windowAspect = (picture: Layout): { width: number; height: number } =>
  picture === 'video' ? { width: 9, height: 16 } : { width: 3, height: 4 };

/**
 * The one person whom the small window of a group call shows: who speaks, best with a picture, and while nobody does,
 * the one who was shown last.
 */
export function windowFocus<Peer extends { userId: string; connected: boolean; picture: boolean }>(
  peers: readonly Peer[],
  speaking: readonly string[],
  last: string | null,
): Peer | null {
  const connected = peers.filter((peer) => peer.connected);
  const talking = connected.filter(({ userId }) => speaking.includes(userId));
  const withPicture = ({ picture }: Peer) => picture;
  return (
    talking.find(withPicture) ??
    talking[0] ??
    connected.find(({ userId }) => userId === last) ??
    connected.find(withPicture) ??
    connected[0] ??
    peers[0] ??
    null
  );
}

const BEFORE = { connecting: 'Connecting…', ringing: 'Ringing' };

/** How the call stands: a running clock once it has connected, and a word before that. */
export function callClock(state: Standing & Pick<CallState, 'seconds'>): string {
  const word = statusWord(state.phase, state.role);
  if (word !== 'connected') return BEFORE[word];
  return state.reconnecting ? RECONNECTING : timerOf(state.seconds);
}

export function serviceFor(
  state: Standing | null,
  title: string,
  since: number,
  layout: Layout,
  colour?: string,
): Notice | null {
  if (!state || isOver(state.phase)) return null;
  const word = statusWord(state.phase, state.role);
  const isConnected = word === 'connected';
  const kind = layout === 'video' ? 'Video call' : 'Audio call';
  return {
    title,
    text: isConnected ? (state.reconnecting ? RECONNECTING : kind) : BEFORE[word],
    since: isConnected ? since : 0,
    ...(colour && /^#[\da-f]{6}$/i.test(colour) && { colour }),
  };
}

export const serviceChanged = (shown: Notice | null, next: Notice | null): boolean =>
  shown?.title !== next?.title ||
  shown?.text !== next?.text ||
  shown?.since !== next?.since ||
  shown?.colour !== next?.colour;

/** What the small window shows as its clock: since when it runs, or a word in its place. */
export function windowClock(state: Standing | null, since: number): { since: number; word: string } | null {
  if (!state || isOver(state.phase)) return null;
  const word = statusWord(state.phase, state.role);
  if (word !== 'connected') return { since: 0, word: BEFORE[word] };
  return state.reconnecting ? { since: 0, word: RECONNECTING } : { since, word: '' };
}

export const connectedSince = (seconds: number, now: number): number => now - Math.max(0, seconds) * 1_000;

type WindowDeed = { end: true } | { camera: boolean };

/** What a button of the small window does; nothing once the call is over. */
export function onWindowAction(
  action: 'hangup' | 'camera',
  state: Pick<CallState, 'phase' | 'cameraOn'> | null,
): WindowDeed | null {
  if (!state || isOver(state.phase)) return null;
  return action === 'hangup' ? { end: true } : { camera: !state.cameraOn };
}

type Strip = {
  route: '/call/ringing' | '/call/group' | '/call/video' | '/call/audio';
  line: string;
  /** What the line begins with, where a long name must not push the clock out of it. */
  name?: string;
};

/** What stands over the other screens while there is a call, and where it leads. */
export function callStrip(
  state: (Standing & Pick<CallState, 'kind' | 'mode' | 'seconds'>) | null,
  name: string | null | undefined,
  ring: { name: string } | null,
  path: string,
): Strip | null {
  if (isCallScreen(path)) return null;
  if (!state || !isUnderWay(state)) {
    return ring && { route: '/call/ringing', line: `${ring.name} is calling. Tap to answer` };
  }
  const route = state.mode === 'group' ? '/call/group' : state.kind === 'video' ? '/call/video' : '/call/audio';
  const who = name || 'the call';
  if (state.phase !== 'connected') return { route, line: `Calling ${who}… Tap to return` };
  return { route, name: who, line: `${who} · ${callClock(state)} · Tap to return to the call` };
}
