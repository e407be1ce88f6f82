/*
 * Checks in a browser that a new round does not replace the question while the user's answer is
 * still on its way. A small component holds the round as state, and act returns a promise that the
 * test settles by hand, which fixes the order of the two events.
 */
import { useState } from 'react';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { closeStages, show } from '@/testing/stage';
import { aGame } from '../../model/circleGame.fake';
import { useAnswers } from './useAnswers';

it('shows whoever answers last no other question before it is known how their answer was', async () => {
  let answered = (_counted: boolean) => {};
  const act = () => new Promise<boolean>((resolve) => void (answered = resolve));
  function Trivia() {
    const [round, setRound] = useState(0);
    const game = aGame({ kind: 'trivia', pack: 'general', round });
    const { shown, question, answer } = useAnswers(game, 'ada', act, () => game);
    return (
      <>
        <p>{`Round ${shown?.round}: ${question?.q}`}</p>
        <button onClick={() => void answer(0)}>Answer</button>
        <button onClick={() => setRound(1)}>Go on</button>
      </>
    );
  }
  show(<Trivia />);
  const asked = page.getByText(/^Round 0: .+\?$/);
  await expect.element(asked).toBeVisible();
  const first = asked.element().textContent;
  await page.getByText('Answer').click();
  await page.getByText('Go on').click(); // the game's news come before the answer's own
  // Nothing should change here, so there is no element to wait for; the pause gives a premature
  // question time to appear.
  await new Promise((resolve) => setTimeout(resolve, 100));
  await expect.element(asked).toHaveTextContent(first ?? '');
  // With false the answer was not counted, so the hook lets go of it and shows round 1 without a
  // verdict.
  answered(false);
  await expect.element(page.getByText(/^Round 1: /)).toBeVisible();
  closeStages();
});
