/*
 * Puts a round and its answers into the words shown to the user: the question, what each of the
 * two said, and the verdict on both. The main functions switch on the deck, since each deck stores
 * its answer in another shape. Stored answers are loosely typed, so text and numbers go through
 * the field readers, with fallbacks for what is missing. Nothing here keeps state.
 */
import { labelIn, listOf, looseText, numberOf } from '@/backend/models/fields';
import { GUESS, LIKELY, RATHER, type RatherPair } from '@/games/party/decks/coupleDecks';
import { dailyFor } from '@/games/party/decks/daily';
import { guessClose, likelyAgree, ratherMatch } from '@/games/party/decks/matchers';
import { MOMENT_LABEL, momentBlend } from '@/games/party/decks/moments';

import type { CoupleAnswer } from '../data/answers';
import type { CoupleRound } from '../data/rounds';

/** A round that is answered on its own screen. */
export type AskedRound = Exclude<CoupleRound, { deck: 'trivia' }>;

/** The two, as the round is told to the user. */
export type Pair = { roomId: string; me: string; myName: string; partnerName: string };

export const deckTitle: Readonly<Record<AskedRound['deck'], string>> = {
  daily: "Today's question",
  moment: 'What should we do today?',
  rather: 'Would you rather',
  likely: "Who's more likely",
  guess: 'Guess my answer',
  truths: 'Two truths and a lie',
};

/** Whether it is the user whose answer is to be guessed, or whose lie is to be found. */
export const isSubject = (round: AskedRound, me: string): boolean => 'subject' in round && round.subject === me;

/**
 * An id that the deck doesn't hold gives an empty string, not undefined.
 */
const textIn = (deck: readonly { id: string; text: string }[], id: string) =>
  deck.find((prompt) => prompt.id === id)?.text ?? '';

export function questionOf(round: AskedRound, { roomId, me, partnerName }: Pair): string {
  switch (round.deck) {
    case 'daily':
      return dailyFor(roomId, round.day).text;
    case 'moment':
      return 'What do you feel like doing?';
    case 'rather':
      return 'Would you rather ';
    case 'likely':
      return textIn(LIKELY, round.prompt);
    case 'guess': {
      const sentence = textIn(GUESS, round.prompt);
      // The subject reads the bare sentence; the one who guesses sees whose sentence it is.
      return isSubject(round, me) ? sentence : `${partnerName}: “${sentence}”`;
    }
    case 'truths':
      return isSubject(round, me)
        ? 'Write two true things and one lie.'
        : `Which of ${partnerName}'s lines is the lie?`;
  }
}

/**
 * Stands in for an unknown prompt, so that saidIn can read a side without a check.
 */
const NO_PAIR: RatherPair = { id: '', a: '', b: '' };
export const pairOf = (prompt: string): RatherPair => RATHER.find(({ id }) => id === prompt) ?? NO_PAIR;

const textOf = (value: unknown) => looseText(value, 20_000) ?? '';
/**
 * One entry for each listed line, even where it isn't text, so that a stored index still points at
 * its line.
 */
const linesOf = ({ answer }: CoupleAnswer) => listOf(answer.lines, 3).map(textOf);

/** What one of the two has said. */
export function saidIn(round: AskedRound, given: CoupleAnswer, { me, myName, partnerName }: Pair): string {
  const { pick, text } = given.answer;
  switch (round.deck) {
    case 'daily':
    case 'guess':
      return textOf(text);
    case 'moment':
      return labelIn(MOMENT_LABEL, textOf(pick) || 'talk');
    case 'rather':
      return pick === 'a' ? pairOf(round.prompt).a : pairOf(round.prompt).b;
    case 'likely':
      // A pick is stored from the view of whoever gave it. The partner's 'me' gives true ===
      // false, so partnerName; the partner's 'you' gives false === false, so myName.
      return (pick === 'me') === (given.userId === me) ? myName : partnerName;
    case 'truths': {
      const lines = linesOf(given);
      return lines.length > 0 ? lines.join(' · ') : `Picked line ${(numberOf(pick) ?? 0) + 1}`;
    }
  }
}

/** What comes of both answers; null where there is nothing to say. The same for both. */
export function verdictOf(round: AskedRound, mine: CoupleAnswer, theirs: CoupleAnswer): string | null {
  const [a, b] = [mine.answer, theirs.answer];
  switch (round.deck) {
    case 'daily':
      return null;
    case 'moment':
      return momentBlend(textOf(a.pick), textOf(b.pick));
    case 'rather':
      return ratherMatch(a.pick, b.pick) ? 'You picked the same!' : 'You picked differently.';
    case 'likely':
      return likelyAgree(a.pick, b.pick) ? 'You agree.' : 'You see it differently.';
    case 'guess':
      return guessClose(textOf(a.text), textOf(b.text)) ? 'Close enough. Good guess!' : 'Not this time.';
    case 'truths': {
      // Sorted by who wrote the lines, not by whose phone this is, so that both read the same
      // verdict.
      const [written, picked] = mine.userId === round.subject ? [mine, theirs] : [theirs, mine];
      const lie = numberOf(written.answer.lie);
      const found = lie !== null && picked.answer.pick === lie ? 'You found it.' : 'Not quite.';
      // The fallback covers a missing lie as well as an index beyond the lines.
      return `${found} The lie was “${(lie !== null && linesOf(written)[lie]) || ''}”.`;
    }
  }
}
