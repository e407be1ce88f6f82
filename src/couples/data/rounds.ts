import { type DayKey, dayNumber } from '@/dayKey';
import { isDealId } from '@/games/content/triviaFilter';
import { GUESS, LIKELY, RATHER } from '@/games/party/decks/coupleDecks';
import { dailyFor } from '@/games/party/decks/daily';
import { isPackId, packTitle } from '@/games/party/decks/triviaTitles';

/**
 * The key of each kind of round. Both partners' answers are stored under the same key, which is how they meet. No part
 * of a key may contain a colon.
 */
export const roundKey = {
  daily: (day: DayKey) => `daily:${day}`,
  moment: (day: DayKey) => `moment:${day}`,
  rather: (prompt: string) => `rather:${prompt}`,
  likely: (prompt: string) => `likely:${prompt}`,
  /** The subject is whose answer is to be guessed. */
  guess: (prompt: string, subject: string) => `guess:${prompt}:${subject}`,
  /** The subject writes the lines; the stamp makes the round a new one. */
  truths: (subject: string, stamp: string) => `truths:${subject}:${stamp}`,
  trivia: (pack: string) => `trivia:${pack}`,
};

/** What a key says, and the id under which the prompt is stored with the answers. */
export type CoupleRound = { round: string; prompt: string } & (
  | { deck: 'daily' | 'moment'; day: DayKey }
  | { deck: 'guess' | 'truths'; subject: string }
  | { deck: 'rather' | 'likely' }
  | { deck: 'trivia' }
);

const byId = <Prompt extends { id: string }>(deck: readonly Prompt[], id: string) =>
  deck.find((prompt) => prompt.id === id);

/** Null when it is no key of a round. The seed is the room's id. */
export function parseRound(key: string, seed: string): CoupleRound | null {
  const [deck, first, second] = key.split(':');
  if (!first) return null;
  const round = { round: key, prompt: first };
  switch (deck) {
    case 'daily':
      return { ...round, deck, day: first, prompt: dailyFor(seed, first).id };
    case 'moment':
      return { ...round, deck, day: first, prompt: 'moment' };
    case 'rather':
      return byId(RATHER, first) ? { ...round, deck } : null;
    case 'likely':
      return byId(LIKELY, first) ? { ...round, deck } : null;
    case 'guess':
      return second && byId(GUESS, first) ? { ...round, deck, subject: second } : null;
    case 'truths':
      return second ? { ...round, deck, subject: first, prompt: 'truths' } : null;
    case 'trivia':
      return isPackId(first) || isDealId(first) ? { ...round, deck } : null;
    default:
      return null;
  }
}

/** What a round is called in lists. */
export function roundTitle(round: CoupleRound, seed: string): string {
  switch (round.deck) {
    case 'daily':
      return dailyFor(seed, round.day).text;
    case 'moment':
      return 'What should we do today?';
    case 'rather': {
      const pair = byId(RATHER, round.prompt);
      return `${pair?.a} or ${pair?.b}?`;
    }
    case 'likely':
      return byId(LIKELY, round.prompt)?.text ?? '';
    case 'guess':
      return byId(GUESS, round.prompt)?.text ?? '';
    case 'truths':
      return 'Two truths and a lie';
    case 'trivia':
      return isDealId(round.prompt) ? 'Ten trivia questions' : `${packTitle(round.prompt)} trivia`;
  }
}

/** The first prompt of a deck whose round hasn't been used; null once there is none. */
export const nextPrompt = <Prompt extends { id: string }>(
  deck: readonly Prompt[],
  used: ReadonlySet<string>,
  keyOf: (promptId: string) => string,
): Prompt | null => deck.find(({ id }) => !used.has(keyOf(id))) ?? null;

/** Whether a day of an earlier year comes round today. */
export const onThisDay = (day: DayKey, today: DayKey): boolean =>
  day.slice(5) === today.slice(5) && day.slice(0, 4) < today.slice(0, 4);

/** Whole days from one time to another by the phone's calendar; none for what is over. */
export const daysUntil = (date: Date, today: Date): number => Math.max(0, dayNumber(date) - dayNumber(today));
