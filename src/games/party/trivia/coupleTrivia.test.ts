/*
 * Runs the couple's trivia calls for two people against a test backend: a solo deal from first
 * pick to key, then both ways to start a live game. The second test needs no deal from there, as
 * it gives rows straight to `dealOf`.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';
import { room } from '../../../../supabase/tests/kit';

/**
 * Both modules are spread into one object, so a test can call functions of either on the same
 * person.
 */
const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./coupleTrivia')),
  ...(await import('@/games/sessions/data/circleGames')),
}));

it('asks one of a couple ten questions, and starts a live game for both', async ({ backend, ada, noor }) => {
  const { id } = await room(backend.db, 'couple', [ada, noor]);
  const deal = await ada.dealSolo(id, { pack: 'night', filter: 'category.food' });
  expect(await noor.readCoupleDeal(deal)).toMatchObject({ filter: 'category.food', questions: { length: 10 } });
  const right: number[] = [];
  // The key is asked for before each pick, so it must still be null with nine answered. Only after
  // the tenth does it equal the answers collected on the way.
  for (let q = 0; q < 10; q++) {
    expect(await ada.readCoupleDealKey(deal)).toBeNull();
    const { pick, answer } = await ada.checkSolo(deal, q, 2);
    expect(pick).toBe(2);
    right.push(answer);
  }
  // Question 0 was answered with 2, so a later pick of 1 must bring back 2 and the same answer.
  expect(await ada.checkSolo(deal, 0, 1)).toEqual({ pick: 2, answer: right[0] });
  expect(await ada.readCoupleDealKey(deal)).toEqual(right);
  const own = await ada.readCoupleDeal(await ada.dealSolo(id, { pack: 'general', filter: null }));
  expect(own?.questions).toHaveLength(10);

  const invitation = await ada.startCoupleTrivia(id, { pack: 'general', filter: null }, false);
  expect(await noor.readCircleGame(invitation)).toMatchObject({ status: 'open', pack: 'general' });
  const game = await ada.startCoupleTrivia(id, { pack: 'night', filter: 'mixed' }, true);
  expect(await noor.readCircleGame(game)).toMatchObject({ status: 'active', pack: 'bank:mixed' });
});

// One whole question is enough for `dealOf`, which doesn't count to ten. A single bad question
// voids the deal, and so does a bare object in place of the list.
it('shows no deal that has a question without four options', ({ ada }) => {
  const four = { q: 'Which?', options: ['a', 'b', 'c', 'd'] };
  expect(ada.dealOf({ filter: 'mixed', questions: [four] })).toEqual({ filter: 'mixed', questions: [four] });
  expect(ada.dealOf({ filter: 'mixed', questions: [four, { ...four, options: ['a', 'b'] }] })).toBeNull();
  expect(ada.dealOf({ filter: 'mixed', questions: four })).toBeNull();
});
