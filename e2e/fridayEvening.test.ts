/*
 * Takes one circle through a vote, a quiz, a drawing and a quarrel. Ada, Noor and Sam have real
 * pages, while Tom, Vera and Ben act through database calls alone. Waiting is cut short by writing
 * to circle_games directly. Each part builds on the members, games and pages that the part before
 * it left, so the order can't be changed.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { people, room } from '../supabase/tests/kit';
import { call } from '../supabase/tests/gameKit';
import { press } from './chatPage';
import { it } from './world';

const says = (page: Page, words: string | RegExp) => page.getByText(words).first().waitFor();

it('gives six friends an evening of games, in which one comes late, one has no battery, and three fall out', async ({
  backend: { db },
  invite,
}) => {
  const [one, two, three] = [await invite('Ada'), await invite('Noor'), await invite('Sam')];
  const [ada, noor, sam] = [one.page, two.page, three.page];
  const [me, other, late] = [await one.register(), await two.register(), await three.register()];
  const [tom, vera, ben] = await people(db, 'Tom', 'Vera', 'Ben');
  const rest = [tom, vera, ben];
  const { id, member } = await room(db, 'friends', [{ id: me }, { id: other }, { id: late }, ...rest]);
  const all = (name: string, ...values: unknown[]) => Promise.all(rest.map((person) => call(person, name, ...values)));

  // Who is most likely to? It begins by itself, with five; Sam finds it in the chat.
  await Promise.all([one.open(`/games/${id}`), two.open('/sky')]);
  await press(ada, /^Most Likely To\./);
  await press(ada, /^Start now/);
  await press(ada, 'In 1 min');
  // Ada's address ends in the id of the new game, which the database calls below need.
  const vote = new URL(ada.url()).pathname.split('/').at(-1);
  await all('join_circle_game', vote);
  await noor.getByRole('button', { name: /^Join$/ }).dblclick();
  await says(ada, 'Noor');
  // Ends the minute of waiting at once. Setting status to itself changes no value, but PostgreSQL
  // counts a column as updated as soon as an update names it, which matters to triggers bound to
  // that column.
  await db.query('update circle_games set starts_at = now(), status = status where id = $1', [vote]);
  await says(ada, 'Prompt 1 of 10');
  // Skips to round 9, so the votes sent through the database below have to name 9 as well.
  await db.query('update circle_games set round = 9, status = status where id = $1', [vote]);
  await three.open(`/thread/${id}`);
  await sam.getByRole('link', { name: /^Ada started Most Likely To\. .* Watch$/ }).click();
  // The five are Ada, Tom, Vera, Ben and Noor, who counts once in spite of her double click. Sam
  // isn't among them.
  await says(sam, 'Watching · 0 of 5 voted');
  await press(ada, /^Voice/);
  await all('ml_vote', vote, 9, other);
  await press(ada, 'Vote for Noor');
  await press(noor, 'Vote for Ada');
  await Promise.all([ada, noor, sam].map((page) => says(page, 'The verdicts')));
  await press(ada, 'Leave voice'); // nobody is heard without seeing so

  // Trivia by voice and by the clock, which doesn't wait for a phone without a battery.
  const quiz = await call(tom, 'start_circle_game', id, 'trivia', 'bank:mixed', true);
  for (const { client } of [one, two]) await client.rpc('join_circle_game', { p_game: quiz });
  await call(tom, 'begin_circle_game', quiz);
  await Promise.all([ada, noor].map((page) => page.goto(`/games/play/${quiz}`)));
  for (const page of [ada, noor]) await press(page, /^Voice/);
  await ada.getByRole('button', { name: 'Voice, live with 2' }).waitFor();
  // Noor leaves without a word: she is still in the game but can't answer, so Ada's answer alone
  // doesn't complete the question. Moving the deadline to now lets the clock decide.
  await noor.goto('about:blank');
  await ada.getByRole('radio').first().click();
  await db.query('update circle_games set deadline = now(), status = status where id = $1', [quiz]);
  await says(ada, 'Question 2 of 10');
  await noor.goto(`/games/play/${quiz}`);
  await says(noor, 'Question 2 of 10');

  // Tom draws, and Sam only looks on.
  const draw = await call(tom, 'start_circle_game', id, 'draw', null, false);
  await one.client.rpc('join_circle_game', { p_game: draw });
  await call(ben, 'join_circle_game', draw);
  await call(tom, 'begin_circle_game', draw);
  await call(tom, 'dg_pick', draw, 1, 1);
  await call(tom, 'dg_stroke', draw, 1, 1, [100, 100, 500, 500]);
  // The pages open after the stroke was made, so Sam's picture has to come from what is stored and
  // not from a live message.
  await Promise.all([ada, sam].map((page) => page.goto(`/games/play/${draw}`)));
  await says(sam, 'Watching');
  const picture = sam.getByRole('img', { name: "Tom's drawing" }).locator('path');
  await expect.poll(() => picture.count()).toBe(1);

  // An argument: Sam is removed, Ben leaves, Noor blocks Vera.
  await call(vera, 'post_spark', id, 'What an evening', [member[me], member[other]]);
  await call(vera, 'post_spark', id, 'Noor cheats', [member[me], member[other]]);
  await one.client.rpc('remove_member', { p_member: member[late] });
  await call(ben, 'leave_constellation', id);
  // The block comes after both of Vera's posts, which name Ada and Noor alike, so it has to hide
  // from Noor what was already sent.
  await two.client.from('blocks').insert({ blocker_id: other, blocked_id: vera.id });
  await sam.evaluate(() => document.dispatchEvent(new Event('visibilitychange'))); // sooner than it looks by itself
  await says(sam, "This game isn't here any more.");
  await Promise.all([ada, noor].map((page) => page.goto(`/games/${id}`)));
  // In the vote Noor got four of the five votes, from Tom, Vera, Ben and Ada; Ada got one.
  await ada.getByLabel('1. Noor: 1 won, 0 drawn, 0 lost').waitFor();
  await Promise.all([ada, noor].map((page) => page.goto('/sky')));
  await ada.getByRole('button', { name: /^Vera, .*new/ }).waitFor();
  await noor
    .getByRole('button', { name: /^Ada, / })
    .first()
    .waitFor();
  // A count doesn't wait, and a page still loading would give 0 too. That is why Ada's button has
  // to be there first.
  expect(await noor.getByRole('button', { name: /^Vera, .*new/ }).count()).toBe(0);
});
