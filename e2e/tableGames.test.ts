/*
 * Plays three games with people in browsers of their own, and checks that all their screens tell
 * one outcome, each in its reader's words. The spicy questions need the wish of both and end when
 * one takes it back. For the bottle and the dice, the backend's rows decide what the pages are
 * expected to say, since the test can't know the outcome beforehand.
 */
import type { Page } from 'playwright';
import { expect } from 'vitest';
import { meet, press } from './chatPage';
import { play } from './gamePage';
import { says } from './partyPage';
import { it, type Person } from './world';

it('asks a couple spicy things only while both want it', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await meet(backend, 'couple', [...people]);
  const games = '/couples?place=games';
  const wish = (page: Page) => page.getByRole('switch', { name: 'Spicy truth or dare, just for you two' });
  await ada.goto(games);
  await wish(ada).click();
  await says(ada, 'On for you. It starts when Noor turns it on too.');
  await noor.goto(games);
  await says(noor, 'Ada turned it on. It starts if you do too.');
  await wish(noor).click();
  await says(noor, 'On for both of you. Either of you can turn it off.');
  await press(ada, 'Start Truth or dare');
  await press(ada, 'Truth');
  await says(ada, 'You picked Truth, spicy');
  await press(noor, "Truth or dare, Ada's turn");
  await says(noor, 'Ada picked Truth, spicy');
  await noor.goto(games);
  // The same switch now takes Noor's wish back while Ada's stays on, and that alone has to turn
  // the running game friendly on Ada's screen.
  await wish(noor).click();
  await says(ada, 'You picked Truth, friendly');
});

it('points the bottle at the same one on all five phones', async ({ backend, invite }) => {
  const people = await Promise.all([invite('Ada'), invite('Noor'), invite('Sam'), invite('Bo'), invite('Cleo')]);
  const { id } = await meet(backend, 'friends', [...people]);
  const game = await play(people, ['start_circle_game', { p_circle: id, p_kind: 'bottle' }]);
  await press(people[0].page, 'Spin');
  const chosen = async () => {
    const { rows } = await backend.db.query<{ seat: number }>('select board[5] seat from circle_games where id = $1', [
      game,
    ]);
    // Seats count from 1 and the array from 0, so seat 3 gives `people[2]`. Without a row or a
    // seat this reads `people[-1]`, which is undefined, and the poll asks again.
    return people[(rows[0]?.seat ?? 0) - 1];
  };
  await expect.poll(chosen).toBeDefined();
  const target = (await chosen()) as Person;
  for (const { page, name } of people) {
    const who = name === target.name ? 'You' : target.name;
    // The result may be an image or just an element with that label. Either will do, and `first`
    // keeps several matches from failing the wait.
    await page
      .getByRole('img', { name: `The bottle points at ${who}` })
      .or(page.getByLabel(`The bottle points at ${who}`))
      .first()
      .waitFor();
  }
  await press(target.page, 'Dare');
  await press(target.page, 'Another one');
  await press(target.page, 'Done');
  await Promise.all(
    people.map(({ page, name }) => says(page, `${name === target.name ? 'You' : target.name} did the dare.`)),
  );
});

it('rolls for two at the same moment, in one order', async ({ backend, invite }) => {
  const people = [await invite('Ada'), await invite('Noor')] as const;
  const [ada, noor] = people.map(({ page }) => page) as [Page, Page];
  await meet(backend, 'couple', [...people]);
  await Promise.all([ada.goto('/couples/dice'), noor.goto('/couples/dice')]);
  // Both have seen the empty list before either presses, so neither roll can be taken for an old
  // one.
  await Promise.all([says(ada, 'No rolls yet.'), says(noor, 'No rolls yet.')]);
  await ada.getByRole('tab', { name: 'Your own' }).click();
  await ada.getByRole('textbox', { name: 'Choice 1' }).fill('Suya');
  await ada.getByRole('textbox', { name: 'Choice 2' }).fill('Amala');
  // Either press may arrive first, so the test reads the order afterwards instead of expecting
  // one.
  await Promise.all([press(ada, 'Roll the dice'), press(noor, 'Roll the dice')]);
  const rolls = `select p.display_name as who from couple_rolls r join profiles p on p.id = r.rolled_by
    order by r.created_at desc`;
  const rolled = async () => (await backend.db.query<{ who: string }>(rolls)).rows.map(({ who }) => who);
  await expect.poll(rolled).toHaveLength(2);
  // The newest comes first. If the rows are Noor, Ada, then Noor's page has to say "You rolled."
  // and list Ada below, while Ada's says "Noor rolled." and lists "You". Two pages that each put
  // their own roll last would fail here.
  const [last, first] = await rolled();
  for (const { page, name } of people) {
    await says(page, `${last === name ? 'You' : last} rolled.`);
    await says(page, new RegExp(`^${first === name ? 'You' : first} · `));
  }
});
