/*
 * Leads a user through ten questions alone while a live game stands open for the partner. The
 * phase goes from choosing to playing, and from there to done or cancelled. A null in `results` at
 * the current place means that a pick is awaited; once it is filled, the countdown starts, and its
 * end calls `next`. The invitation opens after play has begun and is closed at the end, on
 * cancelling or when the user stays alone. If the partner starts it, the effect on `begun` moves
 * this user there too.
 */
import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { triviaRefusal } from '@/games/content/triviaFilter';
import { isRight, ownTen, type SoloResult, soloScore } from '@/games/party/decks/soloTrivia';
import type { inviteOf } from '@/games/party/decks/triviaInvite';
import { isPackId } from '@/games/party/decks/triviaTitles';
import { beginCircleGame } from '@/games/sessions/data/circleGames';
import { useAttempts } from '@/games/sessions/hub/attempts';
import { refusalLine } from '@/games/sessions/model/refusals';
import { playGameSound } from '@/games/sessions/sound/gameSound';
import type { TriviaQuestion } from './circleTrivia';
import { checkSolo, type CoupleChoice, dealSolo, readCoupleDeal, startCoupleTrivia } from './coupleTrivia';
import { useInvitation } from './useInvitation';
import { useNextCountdown } from './useNextCountdown';

/** How many questions are played. */
export const TEN = 10;

type Deal = {
  /** Null for a pack that is played from the phone's own copy, which has the answers. */
  id: string | null;
  questions: readonly TriviaQuestion[];
  /**
   * Filled only when `id` is null. For a dealt game the right option comes back with each check
   * instead.
   */
  answers: readonly number[];
};
type Results = readonly (SoloResult | null)[];

const sentenceOf = (error: unknown) => refusalLine(error) ?? triviaRefusal(error);

/** Who could still come into a game that the user plays alone. */
function companyOf(invited: ReturnType<typeof inviteOf>, keepsAlone: boolean): 'waiting' | 'alone' | 'none' {
  // An open invitation comes first, even when the user chose to stay alone before.
  if (invited === 'waiting') return 'waiting';
  return keepsAlone ? 'alone' : 'none';
}

async function dealFor(roomId: string, choice: CoupleChoice): Promise<Deal> {
  try {
    const id = await dealSolo(roomId, choice);
    const questions = (await readCoupleDeal(id))?.questions;
    // A deal that can't be read or isn't ten long is thrown into the catch below, so it too can be
    // replaced by the phone's own pack.
    if (questions?.length !== TEN) throw new Error('not ten questions');
    return { id, questions, answers: [] };
  } catch (error) {
    const own = ownTen(choice.pack);
    // Without a copy on the phone the first error goes on to the caller. With one, the error is
    // only reported and the round is played from that copy.
    if (!own) throw error;
    report(error, 'couples.trivia.solo');
    return { id: null, ...own };
  }
}

/** Ten questions that the user answers alone, while the partner may ask to join. */
export function useSoloTrivia(roomId: string, choice: CoupleChoice) {
  const [phase, setPhase] = useState<'choose' | 'playing' | 'done' | 'cancelled'>('choose');
  const [deal, setDeal] = useState<Deal | null>(null);
  const [results, setResults] = useState<Results>([]);
  const [at, setAt] = useState(0);
  const [isCancelling, setCancelling] = useState(false);
  const [keepsAlone, setKeepsAlone] = useState(false);
  const { busy, error, run } = useAttempts();
  const { id: inviteId, state: invited, invitation } = useInvitation();
  const result = results[at] ?? null;
  const isAsked = phase === 'playing' && invited === 'asked' && !keepsAlone;

  // Set only once the live game has begun for both, so an invitation that is merely open never
  // moves the user.
  const begun = invited === 'together' ? inviteId : null;
  useEffect(() => {
    if (begun !== null) invitation.goTo(begun);
  }, [begun, invitation]);

  function next() {
    // From place 8 this goes on to 9, the last one; from 9 it falls through to the end of the
    // round.
    if (at + 1 < TEN) {
      playGameSound('card');
      setAt(at + 1);
      return;
    }
    invitation.close();
    setPhase('done');
    playGameSound(soloScore(results) === TEN ? 'win' : 'reveal');
  }

  // The run is named by deal and place, such as 'own:3', and exists only after a pick. Moving on
  // makes the result null again, which ends the count until the next answer.
  const second = useNextCountdown({
    run: phase === 'playing' && result ? `${deal?.id ?? 'own'}:${at}` : null,
    held: isCancelling || isAsked,
    onDone: next,
  });

  return {
    phase,
    questions: deal?.questions ?? [],
    results,
    at,
    result,
    second,
    busy,
    error,
    isCancelling,
    setCancelling,
    isAsked,
    company: companyOf(invited, keepsAlone),
    next,
    startAlone: () =>
      void run({
        where: 'couples.trivia.solo',
        fallback: "We couldn't get new questions. Try again.",
        sentenceOf,
        // The deal is awaited before the round is replaced, so a failure leaves the phase and the
        // old results as they were. The invitation comes last and isn't awaited: play doesn't
        // depend on it.
        async act() {
          setKeepsAlone(false);
          setDeal(await dealFor(roomId, choice));
          setResults(Array<null>(TEN).fill(null));
          setAt(0);
          setPhase('playing');
          playGameSound('card');
          invitation.open(() => startCoupleTrivia(roomId, choice, false));
        },
      }),
    choose: (pick: number) =>
      void run({
        where: 'couples.trivia.check',
        fallback: "Your answer didn't go through. Try again.",
        async act() {
          // A question that has its result takes no second pick.
          if (!deal || result) return;
          const own = { pick, answer: deal.answers[at] ?? 0 };
          const given = deal.id === null ? own : await checkSolo(deal.id, at, pick);
          playGameSound(isRight(given) ? 'correct' : 'wrong');
          // Goes by the place at which the pick was made, even if other results have changed
          // during the wait.
          setResults((before) => before.map((each, index) => (index === at ? given : each)));
        },
      }),
    startTogether: () =>
      void run({
        where: 'couples.trivia.together',
        fallback: "We couldn't start the game. Try again.",
        sentenceOf,
        async act() {
          // Lets go of the open game without leaving it, so that it can be taken back if the start
          // fails.
          const open = invitation.letGo();
          try {
            invitation.goTo(await startCoupleTrivia(roomId, choice, true));
          } catch (why) {
            invitation.takeBack(open);
            throw why;
          }
        },
      }),
    yesTogether: () =>
      void run({
        where: 'couples.trivia.yes',
        fallback: "That didn't go through. Try again.",
        // The screen changes only after the game has really begun; an error in that call keeps the
        // user here.
        async act() {
          if (inviteId === null) return;
          await beginCircleGame(inviteId);
          invitation.goTo(inviteId);
        },
      }),
    keepAlone() {
      setKeepsAlone(true);
      invitation.close();
    },
    // Lifting the hold doesn't bring up the next question, because the new phase leaves the
    // countdown without a run.
    cancel() {
      setCancelling(false);
      invitation.close();
      setPhase('cancelled');
    },
  };
}

/** Whether new questions come from the bank, so that another subject can be chosen. */
export const isNight = ({ pack }: CoupleChoice): boolean => !isPackId(pack);
