/*
 * Tests the games in which players vote, pick a side or answer a question, for three in a circle
 * and for couples. Rounds move on in three ways here: when the answers are in, when the clock runs
 * out, and when a test writes a later round or an earlier deadline into circle_games. Someone
 * leaves in the middle of several games, to see whether the rest go on or the game ends with what
 * it has.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { meet, press } from './chatPage';
import { all, begin, choose, circle, hurry, leave, pick, says, write } from './partyPage';
import { it } from './world';

it('votes, shows the votes, and tells how far it came once too few are left', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Most Likely To\./);
  await choose(ada, /^Wholesome/);
  await press(ada, 'Start now · 10 prompts');
  await begin(pages);
  await all(pages, (page) => says(page, 'Prompt 1 of 10'));
  await pick(ada, 'Vote for Noor');
  // The list is worded for its reader: Sam's own name is given as you.
  await says(sam, '1 of 3 voted · waiting on Noor, you');
  // Noor hasn't voted yet, and her page must come back from the reload to the same open prompt.
  await noor.reload();
  await pick(noor, 'Vote for Me');
  await pick(sam, 'Vote for Ada');
  await all([ada, sam], (page) => says(page, '2 of 3 votes'));
  await all(pages, (page) => says(page, 'Prompt 2 of 10'));
  // With two left the game ends after one finished prompt of ten. Noor had 2 of its 3 votes, so
  // that is the 1 prompt she won.
  await leave(sam);
  await all([ada, noor], (page) => says(page, 'Sam ended this game.'));
  await says(ada, /^Noor · The /);
  await says(noor, 'Won 1 prompt');
});

it('has no verdicts for a game that was called off before it began', async ({ backend, invite }) => {
  const ada = await invite('Ada');
  // Only Ada is in this circle, so the game can't fill up before it is cancelled.
  const { id } = await meet(backend, 'friends', [ada]);
  const { data: game } = await ada.client.rpc('start_most_likely', { p_circle: id, p_deck: 'chaos' });
  await ada.page.goto(`/games/play/${game}`);
  await press(ada.page, 'Cancel this game');
  // The same name twice: the first press asks, the second confirms.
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
  // pick takes the first button that fits, so the three choose the same side and the reveal speaks
  // of everyone.
  await all(pages, (page) => pick(page, /^Pick /));
  await all([ada, noor], (page) => says(page, /^Everyone: /));
  await leave(sam);
  await all([ada, noor], (page) => says(page, '2 of 15'));
  // Neither picks from the second pair on, so only the clock can bring the third.
  await all([ada, noor], (page) => says(page, 'Nobody picked'));
  await says(ada, '3 of 15'); // nobody did anything, and it went on
  await backend.db.query('update circle_games set round = 14 where id = $1', [game]);
  await says(ada, '15 of 15');
  // The 1 is the first pair, which both had picked; the total may be any single digit.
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
  // Opening the address is enough to bring Noor in, and the pick Ada made before that must still
  // count.
  await noor.goto(pathname);
  await says(noor, 'Ada already picked');
  await pick(noor, /^Pick /);
  await all([ada, noor], (page) => says(page, '2 of 15'));
  await backend.db.query('update circle_games set round = 14 where id = $1', [pathname.split('/').at(-1)]);
  await all([ada, noor], (page) => says(page, /^1 of \d matched$/));
  // Gives up after 5 seconds, so a button that has gone with the old game doesn't hold up the test
  // for long.
  const again = (page: Page) => page.getByRole('button', { name: 'Play again' }).click({ timeout: 5_000 });
  // allSettled lets one of the presses fail. What counts is checked below: both are in one game,
  // and it isn't the old one.
  await Promise.allSettled([again(ada), again(noor)]); // the slower one may be taken along before the press
  await all([ada, noor], (page) => says(page, '1 of 15'));
  expect(new URL(ada.url()).pathname).toBe(new URL(noor.url()).pathname);
  expect(ada.url()).not.toContain(pathname);
});

it('splits a room of three, of whom one changes sides and leaves', async ({ backend, invite }) => {
  const pages = await circle(backend, invite);
  const [ada, noor, sam] = pages;
  await press(ada, /^Would You Rather\./);
  const game = await begin(pages);
  // Counts from 0 in page order; pick could reach only the first side.
  const side = (page: Page, n: number) => page.getByRole('button', { name: /^Pick / }).nth(n);
  // The second click must not undo the first, so Ada is no longer waited for.
  await side(ada, 0).dblclick();
  await says(ada, 'Waiting on Noor, Sam');
  await noor.reload();
  await side(noor, 0).click();
  await side(sam, 1).click();
  await all(pages, (page) => says(page, 'The room is split'));
  await press(sam, /^Switch to “/);
  await all(pages, (page) => says(page, 'Everyone agrees'));
  // From here on there are two, so one against one in the next round is an even split.
  await leave(sam);
  await hurry(backend, game);
  await all([ada, noor], (page) => says(page, '2 of 12'));
  await side(ada, 0).click();
  await side(noor, 1).click();
  await all([ada, noor], (page) => says(page, 'Right down the middle'));
  // Passes over the rounds between, so that the end of the next stage brings the results.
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
  // The disagreement needs this press to land on the side that Ada didn't pick.
  await press(noor, /^Pick /);
  await all([ada, noor], (page) => says(page, 'You don’t agree.'));
  await write(ada, 'Your guess why Noor picked that', 'You are always early');
  await press(ada, 'Send guess');
  await says(ada, /^Sent to your chat/);
  // A function, so that the poll runs the query afresh until the message is there. It must find
  // exactly one, with 'My guess why: ' put before Ada's words.
  const guesses = async () => (await backend.db.query(`select body from messages where body like 'My guess%'`)).rows;
  await expect.poll(guesses).toEqual([{ body: 'My guess why: You are always early' }]); // the screen doesn't wait for it
  await backend.db.query('update circle_games set round = 11 where id = $1', [game]);
  await hurry(backend, String(game));
  await all([ada, noor], (page) => says(page, 'Who thinks alike'));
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
  // Which answer is right isn't known beforehand, so either reply will do.
  await says(ada, /^(Correct! \+1|Not quite)$/);
  await says(ada, 'Question 2 of 10'); // by itself
  const { rows } = await backend.db.query<{ id: string }>(
    `select id from circle_games where status = 'open' and kind = 'trivia'`,
  );
  // Noor joins by a call while her page stays where it is; only Ada's screen is watched until they
  // play together.
  await people[1].client.rpc('join_circle_game', { p_game: rows[0]?.id ?? '' });
  await says(ada, 'Noor wants to join');
  await press(ada, 'Keep playing alone');
  await says(ada, 'Playing alone.');
  // Having said no, Ada can still change her mind. The two then begin at question 1, though she
  // had come to question 2 alone.
  await press(ada, 'Play together with Noor instead');
  await ada.waitForURL('**/couples/play/**');
  await noor.goto(new URL(ada.url()).pathname);
  await all([ada, noor], (page) => says(page, 'Question 1 of 10'));
});
