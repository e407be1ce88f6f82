import { joined, utf8 } from './bytes';

/** What an envelope holds. `at` is the sender's clock in milliseconds, `ttl` the time after which a text goes. */
export type SecretPayload =
  | { v: 1; t: 'text'; id: string; body: string; ttl: SecretTimer; at: number }
  | { v: 1; t: 'timer'; id: string; ttl: SecretTimer; at: number };

/** How long texts stay, in seconds. */
export const SECRET_TIMERS = [0, 5, 60, 3600, 86_400, 604_800] as const;
export type SecretTimer = (typeof SECRET_TIMERS)[number];

const LABELS: Record<SecretTimer, string> = {
  0: 'Off',
  5: '5 seconds',
  60: '1 minute',
  3600: '1 hour',
  86400: '1 day',
  604800: '1 week',
};

/** The longest text, as JavaScript counts. */
export const SECRET_MAX_CHARS = 2000;

/** All texts of one step are equally long on the way. */
const STEP = 64;
const END = 0x80;

export const isTimer = (value: unknown): value is SecretTimer => SECRET_TIMERS.some((timer) => timer === value);

export const timerLabel = (seconds: number): string | undefined => (isTimer(seconds) ? LABELS[seconds] : undefined);

/** The line about a changed timer; without a name it speaks of "You". */
export function timerLine(name: string | null | undefined, seconds: number): string {
  const who = name ?? 'You';
  if (seconds === 0) return `${who} turned off disappearing messages.`;
  return `${who} set disappearing messages to ${timerLabel(seconds)}.`;
}

export function encodePayload(payload: SecretPayload): Uint8Array {
  const text = utf8(JSON.stringify(payload));
  const padding = new Uint8Array(STEP - (text.length % STEP));
  padding[0] = END;
  return joined(text, padding);
}

/** Null for what this version doesn't know. */
export function decodePayload(bytes: Uint8Array): SecretPayload | null {
  const end = bytes.findLastIndex((byte) => byte !== 0);
  if (bytes[end] !== END) return null;
  let value: unknown;
  try {
    value = JSON.parse(new TextDecoder().decode(bytes.slice(0, end)));
  } catch {
    return null;
  }
  const { v, t, id, body, ttl, at } = Object(value) as Record<string, unknown>;
  if (v !== 1 || typeof id !== 'string' || !/^[\da-f-]{36}$/i.test(id)) return null;
  if (typeof at !== 'number' || !Number.isFinite(at) || !isTimer(ttl)) return null;
  if (t === 'timer') return { v, t, id, ttl, at };
  if (t !== 'text' || typeof body !== 'string') return null;
  if (body.trim() === '' || body.length > SECRET_MAX_CHARS) return null;
  return { v, t, id, body, ttl, at };
}
