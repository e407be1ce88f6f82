/*
 * Checks which of two sources wins when a followed game is shown: the first read or a later
 * change. Each test drives followWith through follow(), which holds the read's promise and the
 * change callback open, so the test decides which one comes first. What was shown gathers in one
 * array, in order.
 */
import { expect, it } from 'vitest';
import type { GameSnapshot, HeldSnapshot } from '@/backend/models/gameSnapshot';
import { followWith } from './followWith';

const game = (turn: string): GameSnapshot => ({
  status: 'active',
  players: ['ada', 'noor'],
  seats: 2,
  turn,
  winners: [],
  due: [turn],
});

/** A card that follows a game whose first read is still under way. */
function follow() {
  const shown: HeldSnapshot[] = [];
  let resolve: (game: GameSnapshot | null) => void = () => {};
  // The executor runs at once, so resolve is already the promise's own when follow() returns.
  const first = new Promise<GameSnapshot | null>((done) => (resolve = done));
  let tell: (game: GameSnapshot) => void = () => {};
  const calls = {
    read: () => first,
    onChange(_: string, told: typeof tell) {
      tell = told;
      // Unsubscribing does nothing here, so a change still arrives after stop() and followWith's
      // own flag has to hold it back.
      return () => {};
    },
    snapshotOf: (snapshot: GameSnapshot) => snapshot,
  };
  const stop = followWith(calls, 'g', (snapshot) => shown.push(snapshot));
  const answer = async (snapshot: GameSnapshot | null) => {
    resolve(snapshot);
    // followWith attached its handler to this promise earlier, so that handler has run by the time
    // this await ends.
    await first;
  };
  return { shown, answer, stop, change: (turn: string) => tell(game(turn)) };
}

it('shows the game, and then each change', async () => {
  const { shown, answer, change } = follow();
  await answer(game('ada'));
  change('noor');
  expect(shown).toEqual([game('ada'), game('noor')]);
});

it('keeps a change when the first read answers after it', async () => {
  const { shown, answer, change } = follow();
  change('noor');
  await answer(game('ada'));
  expect(shown).toEqual([game('noor')]);
});

it('tells when the game is gone', async () => {
  const { shown, answer } = follow();
  await answer(null);
  expect(shown).toEqual(['gone']);
});

it('shows nothing more once it is no longer wanted', async () => {
  const { shown, answer, change, stop } = follow();
  stop();
  change('noor');
  await answer(game('ada'));
  expect(shown).toEqual([]);
});
