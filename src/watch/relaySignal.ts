/*
 * Reads what another phone sends about a relay and rebuilds it field by field, so that nothing
 * unknown gets through. The relay's id is checked first, then the fields that belong to the kind
 * of signal, and last the optional viewer it is meant for. The small checks of ids, descriptions
 * and versions are exported for use elsewhere.
 */
import { numberOf, oneOf, UUID } from '@/backend/models/fields';
import type { RelayFailure, RelaySignal } from './watch';
import { asSubsList, cleanCue, CUE_MAX, isPick } from './subtitles';

/**
 * Each word is checked against the type, but one that the type has and this list lacks is no
 * error, and would be refused when read.
 */
export const FAIL_REASONS = [
  'drm',
  'black',
  'cross-origin',
  'no-capture',
  'no-video',
  'network',
  'viewer',
] as const satisfies RelayFailure[];

/** The longest description of a connection that is read. */
export const SDP_MAX = 24_000;
/** No video is longer than a week. */
const LONGEST_SECONDS = 604_800;

const RELAY_ID = /^[a-z\d]{6,24}$/;
const FRAME_ID = /^[a-z\d]{1,16}$/;

const matches = (value: unknown, form: RegExp): value is string => typeof value === 'string' && form.test(value);

export const isRelayId = (value: unknown): value is string => matches(value, RELAY_ID);
export const isFrameId = (value: unknown): value is string => matches(value, FRAME_ID);
export const isSdp = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= SDP_MAX && value.startsWith('v=0');
export const isViewerId = (value: unknown): value is string => matches(value, UUID);

/** A count that only grows, such as the version of what is playing. */
export const isVersion = (value: unknown): value is number => Number.isInteger(value) && Number(value) >= 0;

/** How two player pages arrange to show one another's picture, as another phone sends it; null when it is malformed. */
export function asRelaySignal(value: unknown): RelaySignal | null {
  // Turns null and undefined into an empty object, so that reading fields from them doesn't throw.
  const fields = Object(value) as Record<string, unknown>;
  if (fields.op === 'cant') return { op: 'cant' };
  const { sid, to } = fields;
  if (!isRelayId(sid)) return null;
  const body = bodyOf(fields);
  // A recipient that is no user id is left out, and the signal then reads as one to all.
  return body && { ...body, sid, ...(isViewerId(to) && { to }) };
}

/**
 * Works on each kind of signal by itself, so that each keeps its own fields. "cant", which has no
 * relay id, drops out.
 */
type Body<Signal = RelaySignal> = Signal extends { sid: string } ? Omit<Signal, 'sid' | 'to'> : never;

function bodyOf(fields: Record<string, unknown>): Body | null {
  const { op, fid, sdp, why, playing, v, item, front, text, pick } = fields;
  switch (op) {
    case 'offer':
    case 'answer':
      return isSdp(sdp) && isFrameId(fid) ? { op, fid, sdp } : null;
    case 'stop':
      return { op, ...(fields.pressed === true && { pressed: true }) };
    case 'fail': {
      const reason = oneOf(FAIL_REASONS, why);
      return reason && { op, why: reason };
    }
    case 'clock': {
      const at = secondsOf(fields.at);
      if (at === null || typeof playing !== 'boolean' || !isVersion(v)) return null;
      const flags = { ...(typeof item === 'boolean' && { item }), ...(typeof front === 'boolean' && { front }) };
      // A length of 0, like one that is negative or over a week, becomes null, while a place of 0
      // is kept.
      return { op, at, playing, d: secondsOf(fields.d) || null, v, ...flags };
    }
    case 'subs': {
      const list = asSubsList(fields);
      return list && { op, ...list };
    }
    case 'cue':
      // The limit counts the raw text, before tags and spaces are taken out.
      return typeof text === 'string' && text.length <= CUE_MAX ? { op, text: cleanCue(text) } : null;
    case 'subpick':
      return isPick(pick) ? { op, pick } : null;
    default:
      return null;
  }
}

/**
 * Both ends are allowed: 0 and 604,800 pass, -5 and 604,801 give null.
 */
function secondsOf(value: unknown): number | null {
  const seconds = numberOf(value);
  return seconds !== null && seconds >= 0 && seconds <= LONGEST_SECONDS ? seconds : null;
}
