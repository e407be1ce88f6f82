import type { WatchEvent } from '../watch';

/** Whether a room means to be playing, from where, and whose decision that is. Every phone follows the newest one. */
export type WatchIntent = {
  playing: boolean;
  /** Seconds, where the room was at `stampMs`. */
  at: number;
  /** Each decision is one higher than what it was made over. */
  v: number;
  /** A user id; empty when nobody has decided yet. */
  by: string;
  /** By this phone's own clock. */
  stampMs: number;
};

/** How long an event is on its way, about. */
export const LATENCY_S = 0.25;
/** Somebody who was heard within this time is here. */
export const HERE_WINDOW_MS = 25_000;

const TICK_EVERY_MS = { playing: 2_000, paused: 10_000 };
/** How long the others wait for a tick before one of them ticks, and how much longer each next one waits. */
const SILENCE_MS = { playing: 6_000, paused: 25_000 };
const NEXT_IN_LINE_MS = { playing: 4_000, paused: 10_000 };

const pace = ({ playing }: WatchIntent) => (playing ? 'playing' : 'paused');

/** What a room means before anybody has decided. */
export const restIntent = (at = 0): WatchIntent => ({ playing: false, at, v: 0, by: '', stampMs: 0 });

/** Of two decisions that were made at once, the one by the greater user id holds on all phones. */
export const isNewer = (a: Pick<WatchIntent, 'v' | 'by'>, b: Pick<WatchIntent, 'v' | 'by'>): boolean =>
  a.v > b.v || (a.v === b.v && a.by > b.by);

export function positionNow({ playing, at, stampMs }: WatchIntent, nowMs: number): number {
  return playing && stampMs > 0 ? at + Math.max(0, nowMs - stampMs) / 1000 : at;
}

export const decide = (
  over: Pick<WatchIntent, 'v'>,
  me: string,
  playing: boolean,
  at: number,
  stampMs: number,
): WatchIntent => ({ playing, at: Math.max(0, at), v: over.v + 1, by: me, stampMs });

/** What another phone says of the film. */
export type IntentEvent = Exclude<Extract<WatchEvent, { at: number }>, { kind: 'relay' }>;

/** What an event makes of the room's intent; null when that is as new already. */
export function adopt(intent: WatchIntent, event: IntentEvent, stampMs: number): WatchIntent | null {
  const playing = playingAfter(intent, event);
  const at = event.at + (playing ? LATENCY_S : 0);
  const next = { playing, at, v: event.v ?? intent.v + 1, by: event.by, stampMs };
  // the periodic word of whoever has decided says where the room is by now
  const isRepeat = event.kind === 'tick' && next.v === intent.v && next.by === intent.by;
  return isRepeat || isNewer(next, intent) ? next : null;
}

function playingAfter(intent: WatchIntent, event: IntentEvent): boolean {
  if (event.kind === 'tick') return event.playing;
  return event.kind === 'seek' ? intent.playing : event.kind === 'play';
}

/** Whether whoever has decided should say again where the room is. */
export function shouldTick(intent: WatchIntent, me: string, allowed: boolean, nowMs: number, lastTickMs: number) {
  return allowed && intent.by === me && nowMs - lastTickMs >= TICK_EVERY_MS[pace(intent)];
}

/**
 * Whether this phone should decide the same again, because nobody says any more where the room is. One after the other
 * waits longer, so that they don't all do it at once.
 */
export function shouldTakeOver(intent: WatchIntent, me: string, others: readonly string[], silentMs: number): boolean {
  if (intent.by === me && intent.v > 0) return false;
  const before = others.filter((userId) => userId > me).length;
  return silentMs >= SILENCE_MS[pace(intent)] + before * NEXT_IN_LINE_MS[pace(intent)];
}

export const partnerHere = (lastHeardMs: number, nowMs: number): boolean =>
  lastHeardMs > 0 && nowMs - lastHeardMs < HERE_WINDOW_MS;
