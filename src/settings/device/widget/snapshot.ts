import { clockOf, timeOf } from '@/backend/models/time';
import { initialOf } from '@/design/type/initial';
import { describePresence, glowLabel } from '@/presence/presenceWords';
import { isExpired, liveGlow, rowState, STALE_AFTER_MS } from '@/rooms/ledger/presence';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';

/**
 * What the widget on the phone's home screen shows, and later on, while the app is closed: for each line it has the
 * words of now, those for when the feeling has ended, and those for when the news has grown old. The widget is a program
 * of its own, so this is a format: times are milliseconds since 1970, and nothing is ever left out.
 */
export type WidgetSnapshot = {
  v: 1;
  /** When the circle was read. */
  writtenAt: number;
  /** What was captured longer ago than this is old. */
  staleAfterMs: number;
  constellation: string;
  lines: WidgetLine[];
  selfLit: boolean;
  selfExpiresAt: number | null;
  selfDarkUntil: number | null;
  goal: WidgetGoal | null;
  next: WidgetEvent | null;
  accent: WidgetAccent | null;
};

/** Another member. */
export type WidgetLine = {
  initial: string;
  name: string;
  word: string;
  now: string;
  /** Takes the place of `now` once that is old. */
  past: string;
  glow: string | null;
  at: number | null;
  dark: boolean;
  darkUntil: number | null;
  expiresAt: number | null;
  /** These three take the place of `word`, `now` and `past` at `expiresAt`. */
  fadedWord: string;
  fadedNow: string;
  fadedPast: string;
};

export type WidgetGoal = { title: string; detail: string; pct: number | null };
export type WidgetEvent = { title: string; at: number; detail: string };
/** For text on a light and on a dark ground, as in "#632F62". */
type WidgetAccent = { light: string; dark: string };

type Input = {
  constellation: string;
  entries: readonly LedgerEntry[];
  goal: WidgetGoal | null;
  next: WidgetEvent | null;
  accent: WidgetAccent | null;
  now?: number;
};

const MAX_LINES = 3;

export function buildSnapshot({ constellation, entries, goal, next, accent, now = Date.now() }: Input): WidgetSnapshot {
  const current = entries.map((entry) => (entry.glow && isExpired(entry, now) ? fade(entry) : entry));
  const self = current.find(({ isSelf }) => isSelf);
  const state = self && rowState(self, now);
  return {
    v: 1,
    writtenAt: now,
    staleAfterMs: STALE_AFTER_MS,
    constellation,
    lines: current
      .filter(({ isSelf }) => !isSelf)
      .slice(0, MAX_LINES)
      .map((entry) => lineOf(entry, now)),
    selfLit: state === 'lit',
    selfExpiresAt: self?.glow ? msOf(self.expiresAt) : null,
    selfDarkUntil: self && state === 'dark' ? msOf(self.darkUntil) : null,
    goal,
    next,
    accent,
  };
}

function lineOf(entry: LedgerEntry, now: number): WidgetLine {
  const faded = fade(entry);
  const dark = rowState(entry, now) === 'dark';
  const glow = dark ? null : liveGlow(entry, now);
  return {
    initial: initialOf(entry.displayName) || '?',
    name: entry.displayName,
    word: wordOf(entry, now),
    now: sentenceOf(entry, now),
    past: sentenceOf(entry, now, { past: true }),
    glow: glow && glowLabel(glow),
    at: msOf(entry.capturedAt),
    dark,
    darkUntil: dark ? msOf(entry.darkUntil) : null,
    expiresAt: glow && msOf(entry.expiresAt),
    fadedWord: wordOf(faded, now),
    fadedNow: sentenceOf(faded, now),
    fadedPast: sentenceOf(faded, now, { past: true }),
  };
}

/** A pause ends at an hour, with no day: these words still stand there after midnight, when "tomorrow" is another one. */
const sentenceOf = (entry: LedgerEntry, now: number, tense?: { past: boolean }): string =>
  rowState(entry, now) === 'dark' ? wordOf(entry, now) : describePresence(entry, now, tense);

/** The member once their feeling has ended. */
const fade = (entry: LedgerEntry): LedgerEntry => ({ ...entry, glow: null, activity: null });

function wordOf(entry: LedgerEntry, now: number): string {
  const state = rowState(entry, now);
  if (state === 'dark') return `Paused until ${clockOf(entry.darkUntil ?? '')}`;
  if (state === 'silent') return 'No updates yet';
  const glow = liveGlow(entry, now);
  return glow ? glowLabel(glow) : (entry.placeLabel ?? 'No feeling set');
}

function msOf(time: string | null): number | null {
  const ms = timeOf(time);
  return Number.isNaN(ms) ? null : ms;
}
