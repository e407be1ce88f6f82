/*
 * Plays ayo and a race with walls on several browser pages at once and checks what each person
 * reads and can press. The pages make the opening moves; then setBoard writes a nearly finished
 * position into the database, the page that moves next is reloaded, and one press ends the game
 * for the others too. Clocks aren't waited for: a deadline is put in the past instead. The order
 * of the invited people is the order of their turns, and the written boards rely on it.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { meet, press } from './chatPage';
import { button, play } from './gamePage';
import { says } from './partyPage';
import { it } from './world';

/**
 * Writes the position past the rules of play, so the numbers have to allow the very move that the
 * test presses next.
 */
const setBoard = (backend: Backend, game: string, board: number[]) =>
  backend.db.query('update circle_games set board = $2 where id = $1', [game, board]);

it('sows ayo from both sides of the board, to the end', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const [ada, noor, sam] = people.map(({ page }) => page) as [Page, Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  const game = await play(people.slice(0, 2), ['start_circle_game', { p_circle: id, p_kind: 'ayo' }]);
  await sam.goto(`/games/play/${game}`);
  // Sowing goes on from the pit where the last seed falls, until that pit was empty. The 4 seeds
  // from pit 1 end in pit 5, its 5 in Noor's pit 4, those 5 in pit 3, its 6 in Noor's pit 3, and
  // those 6 in pit 3, empty by now. Pit 2 got a seed three times: 4 + 3 = 7.
  await button(ada, 'Your pit 1, 4 seeds').click();
  for (const [page, owner] of [
    [ada, 'Your'],
    [noor, "Ada's"],
    [sam, "Ada's"],
  ] as const) {
    await button(page, `${owner} pit 2, 7 seeds`).waitFor();
  }
  // y grows downwards, so the greater value is the lower place: both players have their own store
  // below. An own store without a box counts as 0 and fails.
  const heightOf = async (page: Page, name: string) => (await page.getByRole('img', { name }).boundingBox())?.y ?? 0;
  for (const page of [ada, noor]) {
    const theirs = page === ada ? "Noor's store" : "Ada's store";
    expect(await heightOf(page, 'Your store')).toBeGreaterThan(await heightOf(page, theirs));
  }
  expect(await button(sam, /pit/).and(sam.locator(':enabled:not([aria-disabled=true])')).count()).toBe(0);

  // The numbers before the last add up to 48, as twelve pits of 4 do. Noor's single seed turns the
  // 3 in her next pit into four, and with 24 stored she needs just one more for over half.
  await setBoard(backend, game, [1, 0, 0, 0, 0, 0, 1, 3, 0, 0, 0, 0, 19, 24, 1]);
  await noor.reload();
  await button(noor, 'Your pit 1, 1 seed').click();
  await Promise.all([says(noor, 'You won!'), says(ada, 'Noor won.')]);
});

it('lays a wall by keys, steps, and ends at the far side', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  const options = { p_room: id, p_four: false, p_walls: 6, p_timed: true };
  const game = await play(people, ['start_blockade', options]);
  await ada.getByRole('tab', { name: 'Place wall · 6' }).click();
  const places = ada.getByRole('slider', { name: 'Where the wall goes' });
  await places.press('ArrowUp');
  await expect
    .poll(() => places.getAttribute('aria-valuetext'))
    .toMatch(/^(Under row|Right of column) .+ → \d+ steps$/);
  await press(ada, 'Drop wall');
  await says(noor, 'Ada put a wall down. 9 steps to the top.');
  await ada.getByRole('img', { name: '5 of 6 walls left' }).waitFor();

  await button(noor, 'Step to row 9, column 4').click(); // each sees the own pawn below
  // The other side sees the nine rows and columns from the opposite corner: Noor's row 9, column 4
  // is row 10 - 9 = 1, column 10 - 4 = 6 for Ada.
  await ada.getByRole('img', { name: 'Noor, row 1, column 6' }).waitFor();
  await says(ada, /^\d+ steps to the top\. · \d+ s left$/); // the clock runs once both have moved
  // Cells count from 0 in rows of nine, so Ada's 9 is row 2, column 1, one step from the far side.
  // The -1 stands where nobody plays.
  await setBoard(backend, game, [6, 9, 40, -1, -1, 6, 6, 0, 0, 0, 0, 0, 0, 1013, 2]);
  await ada.reload();
  await button(ada, 'Step to row 1, column 1').click();
  await Promise.all([says(ada, 'You made it through'), says(noor, 'Ada made it through')]);
});

it('races four with a clock, of whom one is gone for good and one leaves', async ({ backend, invite }) => {
  const people = await Promise.all([invite('Ada'), invite('Noor'), invite('Sam'), invite('Bo')]);
  const [ada, noor, sam, bo] = people.map(({ page }) => page) as [Page, Page, Page, Page];
  const { id } = await meet(backend, 'friends', people);
  const game = await play(people, ['start_blockade', { p_room: id, p_four: true, p_walls: 6, p_timed: true }]);
  const pawn = (page: Page, name: string) => page.getByRole('img', { name: new RegExp(`^${name}, row`) });
  for (const page of [ada, noor, sam, bo]) await button(page, 'Step to row 8, column 5').click(); // each from below
  await says(ada, /^7 steps to the top\. · \d+ s left$/);
  // Her page is gone, but her pawn stays and the turn still comes to her, until the clock runs
  // out.
  await noor.goto('about:blank');
  await button(ada, 'Step to row 7, column 5').click();
  await says(bo, 'Noor’s move');
  await pawn(bo, 'Noor').waitFor();
  // Setting status to itself changes no value, yet Postgres fires a trigger on updates of status
  // as soon as the column is named.
  await backend.db.query(
    `update circle_games set deadline = now() - interval '1 second', status = status where id = $1`,
    [game],
  );
  await says(sam, 'Your move');
  await expect.poll(() => pawn(bo, 'Noor').count()).toBe(0);

  await press(sam, 'Leave the game');
  await says(sam, 'The others play on without you.');
  await press(sam, 'Leave game');
  await says(bo, 'Your move');
  await expect.poll(() => pawn(ada, 'Sam').count()).toBe(0);
  await button(bo, 'Step to row 7, column 5').click();
  await says(ada, 'Your move');
  await setBoard(backend, game, [6, 9, -1, -1, 40, 6, 6, 6, 6, 0, 0, 0, 0, 1040, 4]);
  await ada.reload();
  await button(ada, 'Step to row 1, column 1').click();
  await Promise.all([says(ada, 'You made it through'), says(bo, 'Ada made it through')]);
  // These are Ada's own moves, to rows 8, 7 and 1; the board written in between adds none.
  await says(ada, /^3 moves · /);
});

it('keeps two games apart, and ends the one whose clock ran out', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'friends', [...people]);
  const slow = await play(people, ['start_circle_game', { p_circle: id, p_kind: 'ayo' }]);
  await button(ada, 'Your pit 1, 4 seeds').click();
  await button(noor, "Ada's pit 2, 7 seeds").waitFor();
  const timed = await play(people, ['start_circle_game', { p_circle: id, p_kind: 'ayo', p_timed: true }]);
  // The same way of sowing leaves 2 seeds in pit 3 here, so the two games can be told apart by
  // their boards.
  await button(ada, 'Your pit 3, 4 seeds').click();
  await button(noor, "Ada's pit 3, 2 seeds").waitFor();
  await ada.goto(`/games/play/${slow}`);
  await button(noor, /^Your pit 2, [^0]/).click();
  await says(noor, /^\d+s$/);
  await button(ada, 'Your pit 2, 7 seeds').waitFor(); // as she has left it
  await ada.goto(`/games/play/${timed}`);
  await backend.db.query(
    `update circle_games set deadline = now() - interval '1 second', status = status where id = $1`,
    [timed],
  );
  await Promise.all([says(ada, 'You ran out of time. Noor won.'), says(noor, 'Ada ran out of time. You won!')]);
  await noor.goto(`/games/play/${slow}`);
  await button(noor, "Ada's pit 2, 7 seeds").waitFor();
});
