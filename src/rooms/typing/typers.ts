import type { TypingWire } from './typingWire';

const TYPING_EVERY_MS = 3_000;
const TYPING_LASTS_MS = 5_000;

/** What the others were told of the user: when last, and whether they still take it that the user is typing. */
type OwnTyping = { lastSentAt: number | null; typing: boolean };

export const TYPING_IDLE: OwnTyping = { lastSentAt: null, typing: false };

/** What there is to tell the others when the user's text has changed. Nothing is, while the user has gone dark. */
export function typingStep(
  own: OwnTyping,
  text: string,
  now: number,
  isDark: boolean,
): { own: OwnTyping; send: TypingWire['kind'] | null } {
  if (isDark) return { own: TYPING_IDLE, send: null };
  if (!text.trim()) return own.typing ? { own: TYPING_IDLE, send: 'stopped' } : { own, send: null };
  const isDue = own.lastSentAt === null || now - own.lastSentAt >= TYPING_EVERY_MS;
  return { own: { lastSentAt: isDue ? now : own.lastSentAt, typing: true }, send: isDue ? 'typing' : null };
}

/** Until when each person shows as typing (ms), in the order in which they began. */
export type Typers = ReadonlyMap<string, number>;

export function typersHeard(typers: Typers, { kind, userId }: TypingWire, me: string, now: number): Typers {
  if (userId === me) return typers;
  if (kind === 'stopped') return typersCleared(typers, userId);
  return new Map(typers).set(userId, now + TYPING_LASTS_MS);
}

export const typersCleared = (typers: Typers, userId: string): Typers =>
  typers.has(userId) ? new Map([...typers].filter(([id]) => id !== userId)) : typers;

export const typersLive = (typers: Typers, now: number): Typers =>
  new Map([...typers].filter(([, until]) => until > now));

/** Who is typing, by name. Null for nobody. */
export function typingLine(names: readonly string[]): string | null {
  const [first, second] = names;
  if (names.length > 2) return `${names.length} people are typing`;
  if (second !== undefined) return `${first} and ${second} are typing`;
  return first === undefined ? null : `${first} is typing`;
}
