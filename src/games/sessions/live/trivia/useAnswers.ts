import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { CircleGame } from '@/backend/models/game';
import type { ProgressMark } from '@/games/kit/trivia/progress';
import { packOf } from '@/games/party/decks/triviaTitles';
import { liveRightAnswer, type TriviaQuestion, useBankQuestion } from '@/games/party/trivia/circleTrivia';
import { answerCircleQuestion } from '../../data/circleGames';
import { scoreOf } from '../../model/circleGame';
import { playGameSound } from '../../sound/gameSound';

/** What the user picked, and how that was. Rounds and options count from 0. */
export type TriviaPick = {
  round: number;
  pick: number;
  right: boolean;
  /** Null until it is known. */
  correct: number | null;
  question: TriviaQuestion;
};

/** How long the user's answer stays with its verdict, though the others have answered already. */
const VERDICT_MS = 2_000;

type Act = (step: string, run: () => Promise<unknown>, fallback: string) => Promise<boolean>;

/**
 * The question of a trivia game and what the user has answered. `shown` is the game as the screen should draw it: after
 * the last answer of a round it stays there until the user has seen theirs.
 */
export function useAnswers(game: CircleGame | null, me: string | null, act: Act, latest: () => CircleGame | null) {
  const current = useQuestion(game);
  const [last, setLast] = useState<TriviaPick | null>(null);
  const [marks, setMarks] = useState<readonly ProgressMark[]>([]);
  const [lingering, setLingering] = useState<number | null>(null);
  /** What the user has answered, until it is known how that was: the next question may come sooner. */
  const [sent, setSent] = useState<Pick<TriviaPick, 'round' | 'question'> | null>(null);

  useEffect(() => {
    if (lingering === null) return;
    const timer = setTimeout(() => setLingering(null), VERDICT_MS);
    return () => clearTimeout(timer);
  }, [lingering]);

  const held = last && last.round === lingering ? last : sent;
  const hasMovedOn = game !== null && held !== null && (game.round !== held.round || game.status !== 'active');
  const shown = hasMovedOn ? { ...game, status: 'active' as const, round: held.round, deadline: null } : game;

  async function answer(pick: number) {
    if (!game || !current) return;
    const { id, round } = game;
    let isKnown = false;
    function settle(right: boolean) {
      isKnown = true;
      setSent(null);
      playGameSound(right ? 'correct' : 'wrong');
      setLast({ round, pick, right, correct: right ? pick : null, question: current as TriviaQuestion });
      setLingering(round);
      setMarks((now) => Object.assign([...now], { [round]: right ? 'right' : 'wrong' }));
      if (right) return;
      liveRightAnswer(id, round).then(
        (correct) => setLast((now) => (now?.round === round ? { ...now, correct } : now)),
        reported('groupGames.trivia.right'),
      );
    }
    const send = async () => settle(await answerCircleQuestion(id, round, pick));
    const mine = { round, question: current };
    setSent((now) => now ?? mine); // a second press at once does nothing
    const counted = await act('answer', send, "Your answer didn't go through. Try again.");
    if (counted && !isKnown) {
      // It was counted, but the verdict was lost on the way.
      const correct = await liveRightAnswer(id, round).catch(reported('groupGames.trivia.right'));
      const now = latest();
      const hasPoint = now !== null && scoreOf(now, me) > scoreOf(game, me);
      if (typeof correct === 'number') settle(correct === pick && hasPoint);
    }
    setSent((now) => (now === mine ? null : now));
  }

  return {
    shown,
    question: held?.question ?? current,
    pick: last?.round === shown?.round ? last : null,
    marks,
    answer,
  };
}

function useQuestion(game: CircleGame | null): TriviaQuestion | null {
  const ofBank = useBankQuestion(game);
  if (game?.kind !== 'trivia' || game.status !== 'active') return null;
  return packOf(game.pack)?.questions[game.round] ?? ofBank;
}
