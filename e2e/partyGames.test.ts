/*
 * Plays party games from start to finish through browser pages, one page to a person, and checks
 * what the players' screens say after their moves. The tests for three mostly open with circle,
 * choose a game on Ada's page and hand the pages to begin, which seats the others and answers the
 * game's id. With that id a test can write to circle_games itself, through hurry or a plain
 * update, instead of sitting through long stages and the rounds between. In the couples' games
 * nobody presses Join. Waiting for a text before the next move keeps the pages in step.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import type { Backend } from '../local/backend';
import { meet, press } from './chatPage';
import { it, type Person } from './world';

/**
 * A string fits any part of a text, whatever its case, so a pattern with ^ and $ is used where the
 * whole text counts. Without first(), two fitting elements would make the wait fail.
 */
const says = (page: Page, words: string | RegExp) => page.getByText(words).first().waitFor();
const choose = (page: Page, name: string | RegExp) => page.getByRole('radio', { name }).first().click();
const pick = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click();
/**
 * The field's name must fit exactly, not just contain the words. fill replaces what stands there
 * and sends nothing.
 */
const write = (page: Page, field: string, words: string) =>
  page.getByRole('textbox', { name: field, exact: true }).fill(words);
/**
 * Asks the pages side by side and fails as soon as one of them does. Asked in turn, a stage that
 * shows only briefly could be over before the last page is looked at.
 */
const all = (pages: readonly Page[], what: (page: Page) => Promise<unknown>) => Promise.all(pages.map(what));

type Invite = (name: string) => Promise<Person>;

/** Three in a circle, the first of them in its games. */
async function circle(backend: Backend, invite: Invite) {
  // Invited in turn, so the places are fixed: 0 is Ada, 1 is Noor, 2 is Sam. The tests take the
  // pages apart in that order.
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const { id } = await meet(backend, 'friends', [...people]);
  const pages = people.map(({ page }) => page) as [Page, Page, Page];
  await pages[0].goto(`/games/${id}`);
  return pages;
}

/** Takes the others into the game that the first has just opened, and starts it. Answers its id. */
async function begin([host, ...others]: readonly [Page, ...Page[]]) {
  await host.waitForURL('**/games/play/**');
  const { pathname } = new URL(host.url());
  // One after the other, not through all, so Noor joins before Sam. The story test expects the
  // turns in that order.
  for (const page of others) {
    await page.goto(pathname);
    await press(page, 'Join');
  }
  await says(host, 'Start when everyone is in.');
  await press(host, 'Start the game');
  // '/games/play/abc' splits into '', 'games', 'play' and 'abc', and the last is the id. The
  // fallback only satisfies the type, for split gives at least one part.
  return pathname.split('/').at(-1) ?? '';
}

/** Lets the current stage end in `seconds`. */
const hurry = (backend: Backend, game: string, seconds = 0) =>
  backend.db.query(
    `update circle_games
     set round_at = round_at - (deadline - now() - make_interval(secs => $2)), deadline = now() + make_interval(secs => $2),
       status = status -- or nobody is told
     where id = $1`,
    [game, seconds],
  );

async function leave(page: Page) {
  // This press only brings up the question; the next one, on a button with a slightly different
  // name, answers it.
  await press(page, 'Leave the game');
  await press(page, 'Leave game');
}

it('votes, shows the votes, and gives the verdicts once too few are left', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Most Likely To\./);
  await choose(ada, /^Wholesome/);
  await press(ada, 'Start now · 10 prompts');
  await begin(pages);
  await all(pages, (page) => says(page, 'Prompt 1 of 10'));
  await pick(ada, 'Vote for Noor');
  await says(sam, '1 of 3 voted · waiting on Noor, you');
  await noor.reload();
  // A vote for oneself counts: Ada and Noor vote for Noor, Sam for Ada, which makes the 2 of 3
  // below.
  await pick(noor, 'Vote for Me');
  await pick(sam, 'Vote for Ada');
  await all([ada, sam], (page) => says(page, '2 of 3 votes'));
  await all(pages, (page) => says(page, 'Prompt 2 of 10'));
  await leave(sam);
  await all([ada, noor], (page) => says(page, 'The verdicts'));
  await says(ada, /^Noor · The /);
  await says(noor, 'Won 1 prompt');
});

it('has no verdicts for a game that was called off before it began', async ({ backend, invite }) => {
  const ada = await invite('Ada');
  const { id } = await meet(backend, 'friends', [ada]);
  // Started by a call instead of the games page, and its answer is the id for the address. Ada is
  // alone in the circle, so nobody else can join before she cancels.
  const { data: game } = await ada.client.rpc('start_most_likely', { p_circle: id, p_deck: 'chaos' });
  await ada.page.goto(`/games/play/${game}`);
  await press(ada.page, 'Cancel this game');
  await press(ada.page, 'Cancel this game');
  await says(ada.page, 'You ended this game.');
  await press(ada.page, 'Play again');
  await says(ada.page, 'Waiting for two more to join.');
});

it('goes from pair to pair by the clock, without the one who leaves', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^This or That\./);
  await choose(ada, 'Travel');
  await press(ada, 'Start · 15 picks');
  const game = await begin(pages);
  await all(pages, (page) => pick(page, /^Pick /));
  await all([ada, noor], (page) => says(page, /^Everyone: /));
  await leave(sam);
  await all([ada, noor], (page) => says(page, '2 of 15'));
  await all([ada, noor], (page) => says(page, 'Nobody picked'));
  await says(ada, '3 of 15'); // nobody did anything, and it went on
  // Skips the pairs between by writing the round straight into the table. The clock still has to
  // carry the game through 15 of 15 to its result, where the 1 that matched is the first pair,
  // which both had picked.
  await backend.db.query('update circle_games set round = 14 where id = $1', [game]);
  await says(ada, '15 of 15');
  await all([ada, noor], (page) => says(page, /^1 of \d matched$/));
});

it('begins with a couple once both are there, and goes on into another game', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await meet(backend, 'couple', [...people]);
  await ada.goto('/couples/this-or-that');
  await choose(ada, 'Date nights');
  await press(ada, 'Start · 15 picks');
  await ada.waitForURL('**/couples/play/**');
  const { pathname } = new URL(ada.url());
  await pick(ada, /^Pick /); // while the other's phone still rings
  await says(ada, 'Waiting on Noor');
  await noor.goto(pathname);
  await says(noor, 'Ada already picked');
  await pick(noor, /^Pick /);
  await all([ada, noor], (page) => says(page, '2 of 15'));
  await backend.db.query('update circle_games set round = 14 where id = $1', [pathname.split('/').at(-1)]);
  await all([ada, noor], (page) => says(page, /^1 of \d matched$/));
  // Both press at the same moment and must land in one new game, not in two. The last lines
  // compare their addresses with each other and with the old one.
  await Promise.all([press(ada, 'Play again'), press(noor, 'Play again')]);
  await all([ada, noor], (page) => says(page, '1 of 15'));
  expect(new URL(ada.url()).pathname).toBe(new URL(noor.url()).pathname);
  expect(ada.url()).not.toContain(pathname);
});

it('splits a room of three, of whom one changes sides and leaves', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Would You Rather\./);
  const game = await begin(pages);
  const side = (page: Page, n: number) => page.getByRole('button', { name: /^Pick / }).nth(n);
  // The second click falls on the side already chosen and must not take the answer back: Ada isn't
  // among those waited for.
  await side(ada, 0).dblclick();
  await says(ada, 'Waiting on Noor, Sam');
  await noor.reload();
  await side(noor, 0).click();
  await side(sam, 1).click();
  await all(pages, (page) => says(page, 'The room is split'));
  // Ada and Noor stand on side 0 and Sam on side 1. The switch comes after the votes are shown,
  // and must still turn two to one into three to none.
  await press(sam, /^Switch to “/);
  await all(pages, (page) => says(page, 'Everyone agrees'));
  await leave(sam);
  // With 0 seconds the deadline becomes now, and round_at moves back by the same span, so the
  // stage keeps its length. Of 30 seconds with 20 left, the start moves 20 seconds back and the
  // end is due at once.
  await hurry(backend, game);
  await all([ada, noor], (page) => says(page, '2 of 12'));
  await side(ada, 0).click();
  await side(noor, 1).click();
  await all([ada, noor], (page) => says(page, 'Right down the middle'));
  await backend.db.query('update circle_games set round = 11 where id = $1', [game]);
  await hurry(backend, game);
  await all([ada, noor], (page) => says(page, 'Who thinks alike'));
  await says(noor, 'You & Ada');
});

it('asks a couple why they disagree, and tells who thinks alike', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  const { id } = await meet(backend, 'couple', [...people]);
  const { data: game } = await people[0].client.rpc('start_would_you_rather', { p_room: id });
  await all([ada, noor], (page) => page.goto(`/couples/play/${game}`));
  await says(ada, 'Tap a side');
  await pick(ada, /^Pick /);
  await says(ada, 'Waiting on Noor');
  // pick took the first side for Ada. The disagreement below needs this press to land on the other
  // one.
  await press(noor, /^Pick /);
  await all([ada, noor], (page) => says(page, 'You don’t agree.'));
  await write(ada, 'Your guess why Noor picked that', 'You are always early');
  await press(ada, 'Send guess');
  await says(ada, /^Sent to your chat/);
  const { rows } = await backend.db.query(`select body from messages where body like 'My guess%'`);
  expect(rows).toEqual([{ body: 'My guess why: You are always early' }]);
  await backend.db.query('update circle_games set round = 11 where id = $1', [game]);
  await hurry(backend, String(game));
  await all([ada, noor], (page) => says(page, 'Who thinks alike'));
  // Only one round was answered by both, and there they differed. The rounds skipped above don't
  // count.
  await says(ada, 'Same answer 0 of 1');
});

it('asks one of a couple alone, until the other comes along', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await meet(backend, 'couple', [...people]);
  await ada.goto('/couples/trivia/new');
  await choose(ada, 'By subject');
  await choose(ada, 'Food');
  await press(ada, 'Start · 10 questions');
  await press(ada, 'Play alone');
  await says(ada, 'Noor can join you.');
  await choose(ada, /^A\. /);
  await says(ada, /^(Correct! \+1|Not quite)$/);
  await says(ada, 'Question 2 of 10'); // by itself
  // Noor needs the id to join, and it is looked up here. The query names no player, so it relies
  // on this being the only open trivia game in the database.
  const { rows } = await backend.db.query<{ id: string }>(
    `select id from circle_games where status = 'open' and kind = 'trivia'`,
  );
  await people[1].client.rpc('join_circle_game', { p_game: rows[0]?.id ?? '' });
  await says(ada, 'Noor wants to join');
  await press(ada, 'Keep playing alone');
  await says(ada, 'Playing alone.');
  await press(ada, 'Play together with Noor instead');
  await ada.waitForURL('**/couples/play/**');
  await noor.goto(new URL(ada.url()).pathname);
  // Ada had come to question 2 alone; together they begin at 1 again.
  await all([ada, noor], (page) => says(page, 'Question 1 of 10'));
});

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
  const lines = ['Nobody answered.', 'So it rang again.', 'The dog got up.', 'It had keys.', 'It never came back.'];
  for (const [at, line] of lines.entries()) {
    const page = [noor, sam, ada][at % 3] as Page;
    await says(page, `Line ${at + 2} of 6`);
    await write(page, 'Your line', line);
    await press(page, 'Add my line');
  }
  await all(pages, (page) => says(page, 'The full story'));
  await says(noor, 'Horror · 3 authors');
  await press(ada, 'Post to circle');
  await says(ada, 'Posted to your circle');
  const { rows } = await backend.db.query<{ body: string }>(
    'select body from messages order by created_at desc limit 1',
  );
  expect(rows[0]?.body.split('\n')).toEqual(['Story Chain · Horror', '', 'It rang at night.', ...lines]);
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
  // Noor's lines are guessed at later although she never locked them in, so they have to reach the
  // game within these 6 seconds. Sam, without lines, gets no turn of being guessed at.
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

  const board = await ada.getByRole('img', { name: /^Drawing board for/ }).boundingBox();
  const { x, y } = board ?? { x: 0, y: 0 };
  // count() doesn't wait, so it is polled until the number is right. A stroke is one path, and the
  // picture's name differs between the one who draws and those who watch.
  const lines = (page: Page, count: number) =>
    expect
      .poll(() =>
        page
          .getByRole('img', { name: /^(Drawing board for|Ada's drawing)/ })
          .locator('path')
          .count(),
      )
      .toBe(count);
  // Two slanted strokes, from 20 and 60 to 30 and 70 across, measured from the board's corner. The
  // click after them doesn't move and must still leave a dot, which makes three.
  for (const at of [20, 60]) {
    await ada.mouse.move(x + at, y + 20);
    await ada.mouse.down();
    await ada.mouse.move(x + at + 10, y + 80, { steps: 5 });
    await ada.mouse.up();
  }
  await ada.mouse.click(x + 120, y + 40);
  await all(pages, (page) => lines(page, 3));
  await press(ada, 'Undo the last stroke');
  await all(pages, (page) => lines(page, 2));
  await noor.reload();
  await lines(noor, 2);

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
  // Ada draws, so two could guess, and the stage was ended with only Noor having found the word.
  await all(pages, (page) => says(page, /^1 of 2 got it · /));
  await all([ada, sam], (page) => says(page, 'Noor is picking a word…'));
  await leave(noor);
  await press(sam, /^Draw “/);
  await says(ada, 'Sam is drawing');
});

it('leads a partner through cold and heat to the one who hides', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await meet(backend, 'couple', [...people]);
  // Turns metres into degrees of latitude, 111,195 to the degree, and leaves the longitude alone.
  // 60 metres are about 0.00054 degrees north of where Ada stands.
  const stand = (person: Person, metres: number) => person.goTo({ latitude: 52 + metres / 111_195, longitude: 5 });
  await stand(people[0], 0);
  await stand(people[1], 60);
  await ada.goto('/couples/hot-and-cold');
  await press(ada, 'Invite & start hiding');
  await ada.waitForURL('**/couples/play/**');
  await noor.goto(new URL(ada.url()).pathname);
  await press(noor, 'Share my location for this game');
  await says(noor, 'Ada is hiding somewhere close');
  await noor.getByLabel(/^60 metres/).waitFor();
  await press(noor, 'Ping Ada · 3 left');
  await says(ada, 'Noor pinged you');
  await stand(people[1], 4);
  await press(noor, 'I found Ada');
  await says(noor, 'Waiting for Ada to say yes');
  await press(ada, 'Yes');
  await says(noor, 'You win');
  await says(ada, 'Noor wins');
  // Once the game is won, no position may be left in the table, neither Ada's nor Noor's.
  expect((await backend.db.query('select 1 from private.hotcold_fixes')).rows).toEqual([]);
});

it('has two seek the one who hides, until one has found her and one gives up', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor'), await invite('Sam')] as const;
  const pages = people.map(({ page }) => page) as [Page, Page, Page];
  const [ada, noor, sam] = pages;
  const { id } = await meet(backend, 'friends', [...people]);
  const stand = (person: Person, metres: number) => person.goTo({ latitude: 52 + metres / 111_195, longitude: 5 });
  await Promise.all([stand(people[0], 0), stand(people[1], 12), stand(people[2], 100)]);
  await ada.goto(`/games/${id}`);
  await press(ada, /^Hot and Cold\./);
  await press(ada, 'Invite & start hiding');
  await begin(pages);
  await all([noor, sam], (page) => press(page, 'Share my location for this game'));
  await sam.getByLabel(/^100 metres/).waitFor();
  // This is how far Noor is from Ada, not from Sam, who stands 88 metres from Noor.
  await says(sam, 'Noor · 12 m');
  // The second click must not count as another claim: Ada says no once, and Noor can then claim
  // again.
  await noor.getByRole('button', { name: 'I found Ada' }).dblclick();
  await press(ada, 'Not yet');
  await press(noor, 'I found Ada');
  await says(noor, 'Waiting for Ada to say yes');
  await press(ada, 'Yes');
  await says(noor, /^You found Ada in 0:\d\d\. The others are still looking\.$/);
  await press(sam, 'Give up');
  // The button that confirms has the same name as the one that asked, and last() takes the later
  // of them on the page.
  await sam.getByRole('button', { name: 'Give up' }).last().click();
  await says(noor, 'You win');
  await all([ada, sam], (page) => says(page, 'Noor wins'));
  await says(sam, 'Noor hides next');
});
