import { type CoupleRound, nextPrompt, parseRound, roundKey } from '@/couples/data/rounds';
import type { DayKey } from '@/dayKey';
import { GUESS, LIKELY, type Prompt, RATHER, type RatherPair } from '@/games/party/decks/coupleDecks';

/** Who plays, and where. */
export type Pair = { roomId: string; me: string; partner: { userId: string; name: string } };

/** What the two have answered: the user's own rounds, and those of the partner, the newest first. */
export type Answered = {
  mine: ReadonlySet<string>;
  /** Those of them whose other answer the user hasn't seen yet, as they were the first to answer. */
  first: ReadonlySet<string>;
  partner: readonly { round: string; skipped: boolean }[];
  /** On how many days both have answered; null where that couldn't be read. */
  days: number | null;
};

const MOST_WAITING = 5;

const hasPartnerAnswered = ({ partner }: Answered, key: string): boolean =>
  partner.some(({ round, skipped }) => round === key && !skipped);

/** How far today's question has come. */
export function todayOf(answered: Answered, today: DayKey) {
  const round = roundKey.daily(today);
  return { mine: answered.mine.has(round), partner: hasPartnerAnswered(answered, round) };
}

/** What the partner has answered and the user hasn't, or hasn't seen: all but today's question. */
export function waitingRounds(answered: Answered, today: DayKey, roomId: string, me: string): CoupleRound[] {
  const { mine, first, partner } = answered;
  const isWaiting = (round: string) => (!mine.has(round) || first.has(round)) && round !== roundKey.daily(today);
  return partner
    .flatMap(({ round, skipped }) => (!skipped && isWaiting(round) ? (parseRound(round, roomId) ?? []) : []))
    .filter((round) => round.deck !== 'guess' || round.subject !== me || mine.has(round.round))
    .slice(0, MOST_WAITING);
}

type Offer<Asked> = { round: string; prompt: Asked; /** The partner has answered it. */ isWaiting: boolean };

function offerOf<Asked extends { id: string }>(
  deck: readonly Asked[],
  answered: Answered,
  keyOf: (promptId: string) => string,
): Offer<Asked> | null {
  const prompt = nextPrompt(deck, answered.mine, keyOf);
  if (!prompt) return null;
  const round = keyOf(prompt.id);
  return { round, prompt, isWaiting: hasPartnerAnswered(answered, round) };
}

/** The next question of each deck; null for a deck that the user has answered to its end. */
export const offersOf = (
  answered: Answered,
  me: string,
): { rather: Offer<RatherPair> | null; likely: Offer<Prompt> | null; guess: Offer<Prompt> | null } => ({
  rather: offerOf(RATHER, answered, roundKey.rather),
  likely: offerOf(LIKELY, answered, roundKey.likely),
  guess: offerOf(GUESS, answered, (id) => roundKey.guess(id, me)),
});
