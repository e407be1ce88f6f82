/*
 * Tests the games made of the players' own words and drawings: a story written in turns, lies to
 * be spotted, and a word to be drawn and guessed. Each starts with circle and begin, and the order
 * in which begin seats the pages, Ada, Noor, Sam, decides whose turn a test expects next.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { press } from './chatPage';
import { button } from './gamePage';
import { all, begin, choose, circle, hears, hurry, leave, pick, says, write } from './partyPage';
import { it } from './world';

it('tells a story that nobody has read before its last line', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Story Chain\./);
  await choose(ada, 'Horror');
  await write(ada, 'Opening line', 'It rang at night.');
  await press(ada, 'Open the chain');
  await begin(pages);
  await says(ada, 'Noor is writing…');
  await press(sam, 'Nudge Noor');
  await says(ada, 'Noor has been nudged');
  await says(noor, '“It rang at night.”');
  // Begins to listen before the loop and is awaited after it. Sam's turn is announced while the
  // lines are being written, and the words may be gone by the end.
  const told = hears(sam, 'Your turn.');
  const lines = ['Nobody answered.', 'So it rang again.', 'The dog got up.', 'It had keys.', 'It never came back.'];
  for (const [at, line] of lines.entries()) {
    const page = [noor, sam, ada][at % 3] as Page;
    await says(page, `Line ${at + 2} of 6`);
    await write(page, 'Your line', line);
    await button(page, 'Add my line').dblclick({ delay: 60 }); // the second press is none for what comes in its place
  }
  await told;
  await all(pages, (page) => says(page, 'The full story'));
  await says(noor, 'Horror · 3 authors');
  await press(ada, 'Post to circle');
  await says(ada, 'Posted to your circle');
  const { rows } = await backend.db.query<{ body: string }>(
    'select body from messages order by created_at desc limit 1',
  );
  expect(rows[0]?.body.split('\n')).toEqual(['Story Chain · Horror', '', 'It rang at night.', ...lines]);

  await press(ada, 'Start a sequel');
  await write(ada, 'Opening line', 'It rang again.');
  await press(ada, 'Open the chain');
  await begin(pages);
  // Noor's leaving isn't the end; Sam's is, for then only Ada remains. The unfinished story still
  // shows its opening line.
  await leave(noor);
  await leave(sam);
  await says(ada, 'Sam ended this game.');
  await says(ada, 'It rang again.');
});

it('takes what stands there at the bell, and finds the best liar', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Two Truths and a Lie\./);
  const game = await begin(pages);
  for (const page of [ada, noor]) {
    for (const n of [1, 2, 3]) await write(page, `Line ${n}`, `Thing ${n}`);
    await choose(page, 'Mark line 2 as the lie');
  }
  await press(ada, 'Lock in');
  await says(noor, 'Ada is done');
  // Six seconds and not none, so that Noor's lines can still get in without her pressing.
  await hurry(backend, game, 6); // Noor hasn't pressed, and Sam has written nothing
  await says(ada, 'Your three');
  await says(ada, /they’re looking at yours/);
  await pick(noor, 'Pick “Thing 2” as the lie');
  await sam.reload();
  await pick(sam, 'Pick “Thing 1” as the lie');
  await says(noor, 'You caught Ada.');
  await says(sam, 'Ada got you.');
  await says(ada, 'You fooled 1 person.');
  await says(noor, /they’re looking at yours/);
  // Nobody guesses at Noor's lines, so she fools no one, and Ada leads with Sam alone.
  await hurry(backend, game);
  await says(sam, 'Noor’s lie');
  await all(pages, (page) => says(page, 'Best liar'));
  await says(ada, 'You · 1 fooled');
});

it('draws a word while the others guess, and goes on without the one who draws', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Draw and Guess\./);
  const game = await begin(pages);
  await all([noor, sam], (page) => says(page, 'Ada is picking a word…'));
  await choose(ada, /, Easy ×1$/);
  await press(ada, /^Draw “/);

  const board = ada.getByRole('img', { name: /^Drawing board for/ });
  // hover waits until the board is visible, still and not covered. Measured earlier, its corner
  // could be off, and the strokes would miss.
  await board.hover(); // once it can be touched
  const { x, y } = (await board.boundingBox()) ?? { x: 0, y: 0 };
  const lines = (page: Page, count: number) =>
    expect
      .poll(() =>
        page
          .getByRole('img', { name: /^(Drawing board for|Ada's drawing)/ })
          .locator('path')
          .count(),
      )
      .toBe(count);
  for (const at of [20, 60]) {
    await ada.mouse.move(x + at, y + 20);
    await ada.mouse.down();
    await ada.mouse.move(x + at + 10, y + 80, { steps: 5 });
    await ada.mouse.up();
  }
  // A press without any movement must count as a stroke too, so there are 2 + 1 paths before the
  // undo.
  await ada.mouse.click(x + 120, y + 40);
  await all(pages, (page) => lines(page, 3));
  await press(ada, 'Undo the last stroke');
  await all(pages, (page) => lines(page, 2));
  // The strokes must come back after a reload, without the one undone.
  await noor.reload();
  await lines(noor, 2);

  // The word is Ada's choice from what she is offered, so the test reads it from the table to let
  // Noor guess right.
  const { rows } = await backend.db.query<{ word: string }>('select word from private.draw_rounds where game_id = $1', [
    game,
  ]);
  await write(sam, 'Your guess', 'no idea');
  await press(sam, 'Send your guess');
  await says(ada, 'Sam: no idea');
  await write(noor, 'Your guess', rows[0]?.word ?? '');
  await press(noor, 'Send your guess');
  await says(noor, /^You got it · \+\d+$/);
  await says(sam, 'Noor got it');
  await hurry(backend, game);
  await all(pages, (page) => says(page, /^1 of 2 got it · /));
  await all([ada, sam], (page) => says(page, 'Noor is picking a word…'));
  // Noor goes while the game waits for her to pick a word, and the turn must pass to Sam.
  await leave(noor);
  await press(sam, /^Draw “/);
  await says(ada, 'Sam is drawing');
  await press(noor, 'Back'); // without a question, for she only watches
  await button(noor, /^Draw and Guess\./).waitFor();
  await leave(sam);
  await says(ada, 'Sam ended this game.');
});
