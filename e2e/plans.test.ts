/*
 * Two long tests of shared plans, with several people's pages open against one database. The first
 * has a circle save for a goal, tick a list and answer dates, then removes one member and checks
 * both the pages and his direct access. The second does the same for a couple's calendar, with a
 * friend of both as the outsider. The steps build on each other: sums, counts of answers and tabs
 * follow from what was done before, so their order matters.
 */
import { expect } from 'vitest';
import { room } from '../supabase/tests/kit';
import { it } from './world';

it('lets a circle save, tick and meet together, until somebody has to go', async ({ backend, invite }) => {
  const [ada, noor, sam] = await Promise.all(['Ada', 'Noor', 'Sam'].map((name) => invite(name)));
  // The types do not know that three names give three people, so this narrows them for the rest of
  // the test.
  if (!ada || !noor || !sam) throw new Error('nobody came');
  const ids = await Promise.all([ada, noor, sam].map((person) => person.register()));
  const people = ids.map((id) => ({ id }));
  // All three are in the array, in the order of `ids`, though the cast speaks of one. Sam is
  // therefore `ids[2]` further down.
  const kitchen = await room(backend.db, 'friends', people as [(typeof people)[0]]);

  // a goal, a list and a date, by tapping alone
  await ada.open(`/chat-info/${kitchen.id}`);
  await ada.page.getByRole('button', { name: 'Plans' }).click();
  await ada.page.getByRole('button', { name: 'Add a goal' }).click();
  await ada.page.getByLabel('Goal name').fill('Boat');
  await ada.page.getByLabel('Amount', { exact: true }).fill('20,000');
  await ada.page.getByRole('button', { name: 'Save', exact: true }).click();
  await ada.page.getByRole('button', { name: 'Add 10,000 to Boat' }).click();
  // 10,000 of 20,000. Later 1,000 from Sam makes 55%, and 1,000 from Noor 60%.
  await ada.page.getByRole('button', { name: /^Boat\. 50%/ }).waitFor();
  await ada.page.getByRole('tab', { name: 'Lists' }).click();
  await ada.page.getByRole('button', { name: 'Start a list' }).click();
  await ada.page.getByLabel('List name').fill('Soup');
  await ada.page.keyboard.press('Enter');
  const line = ada.page.getByLabel('Add an item');
  await line.fill('Leeks');
  await ada.page.keyboard.press('Enter');
  await ada.page.keyboard.type('Bread'); // while the first is on its way
  await ada.page.keyboard.press('Enter');
  await ada.page.getByText('2 of 2 left').waitFor();
  await ada.page.getByRole('tab', { name: 'Calendar' }).click();
  // The blanks around the number keep it from matching within a longer one. Both days are picked
  // in the next month, so they lie ahead on whatever day the test runs.
  for (const [title, day] of [
    ['Walk', / 15 /],
    ['Picnic', / 16 /],
  ] as const) {
    await ada.page.getByRole('button', { name: 'Add a date' }).click();
    await ada.page.getByLabel('Name of the date').fill(title);
    await ada.page.getByRole('button', { name: /^Day and time/ }).click();
    await ada.page.getByRole('button', { name: 'Next month' }).click();
    await ada.page.getByRole('button', { name: day }).click();
    await ada.page.getByRole('button', { name: 'Save', exact: true }).click();
  }
  await ada.page.getByText('Picnic').waitFor(); // under Just one: nobody has answered yet
  await ada.page.getByRole('tab', { name: 'Together' }).click();
  // Opening the form and cancelling has to lead back to the tab it was opened from.
  await ada.page.getByRole('button', { name: 'Add a date' }).click();
  await ada.page.getByRole('button', { name: 'Cancel' }).click();
  await ada.page.getByRole('tab', { name: 'Together', selected: true }).waitFor();
  await ada.page.getByRole('tab', { name: 'Just one' }).click();
  await ada.page.getByRole('button', { name: "Say you're going to Walk" }).click();
  await ada.page.getByText('1 going').waitFor();

  // the others join in
  await sam.open('/shared');
  await sam.page.getByRole('button', { name: 'Add 1,000 to Boat' }).click();
  await sam.page.getByRole('button', { name: /^Boat\. 55%/ }).waitFor();
  await sam.page.goto('/calendar'); // opens where dates wait for an answer
  await sam.page.getByRole('button', { name: "Say you're going to Walk" }).click();
  await sam.page.getByText('2 going').waitFor(); // still under the finger that made it two
  await sam.page.getByRole('tab', { name: 'Just one', selected: true }).waitFor();
  await sam.page.getByRole('tab', { name: 'Together' }).click();
  // Nobody goes to Picnic, so it does not belong under Together, while Walk with its two does.
  await sam.page.getByText('Picnic').waitFor({ state: 'detached' });
  await sam.page.getByText('2 going').waitFor();
  await noor.open('/shared');
  await noor.page.getByRole('button', { name: 'Add 1,000 to Boat' }).click();
  await noor.page.getByRole('button', { name: /^Boat\. 60%/ }).waitFor();
  await noor.page.getByRole('tab', { name: 'Lists' }).click();
  await noor.page.getByRole('checkbox', { name: 'Leeks' }).click();
  await noor.page.getByText('1 of 2 left').waitFor();
  await noor.page.getByRole('tab', { name: 'Calendar' }).click();
  await noor.page.getByRole('tab', { name: 'Together' }).click();
  await noor.page.getByRole('button', { name: "Say you can't go to Walk" }).click();
  // Noor's refusal is an answer but does not count as going, so the number stays at Ada and Sam.
  await noor.page.getByText('2 going').waitFor();
  await ada.page.getByRole('tab', { name: 'Lists' }).click();
  // Ada's page has not been loaded again since Noor ticked the item, so the change has to reach it
  // by itself.
  await ada.page.getByRole('checkbox', { name: 'Leeks', checked: true }).waitFor();

  // Sam is removed: what he gave stays, and nobody counts on him
  const idOf = async (table: 'goals' | 'lists' | 'events') =>
    (await ada.client.from(table).select('id').limit(1).single()).data?.id ?? '';
  const [goal, list, event] = [await idOf('goals'), await idOf('lists'), await idOf('events')];
  // The function wants the membership, not the user, so Sam's user id is looked up in
  // `kitchen.member` first.
  const gone = await ada.client.rpc('remove_member', { p_member: kitchen.member[ids[2] ?? ''] ?? '' });
  expect(gone.error).toBeNull();
  const by = sam.client;
  const read = await Promise.all([
    by.from('goals').select('id').eq('id', goal),
    by.from('goal_contributions').select('id').eq('goal_id', goal),
    by.from('lists').select('id').eq('id', list),
    by.from('list_items').select('id').eq('list_id', list),
    by.from('events').select('id').eq('id', event),
  ]);
  // Row level security hides rows without an error, so what Sam may no longer read comes back as
  // empty lists.
  expect(read.map(({ data }) => data)).toEqual([[], [], [], [], []]);
  const written = await Promise.all([
    by.from('goal_contributions').insert({ goal_id: goal, user_id: ids[2], amount: 1 }),
    by.from('list_items').insert({ list_id: list, body: 'Salt', added_by: ids[2] }),
    by.from('event_replies').upsert({ event_id: event, user_id: ids[2], reply: 'coming' }),
  ]);
  // Writes do fail openly: 42501 is Postgres's code for insufficient privilege. The requests go
  // past the pages, so it is the database that refuses.
  expect(written.map(({ error }) => error?.code)).toEqual(['42501', '42501', '42501']);
  await ada.page.getByRole('tab', { name: 'Calendar' }).click();
  await ada.page.getByRole('tab', { name: 'Just one' }).click();
  // Of the two who were going, Ada is left, which moves Walk from Together back to Just one.
  await ada.page.getByText('1 going').waitFor();
  await ada.page.getByRole('tab', { name: 'Goals' }).click();
  // Still 12,000 of 20,000: Sam's 1,000 counts on, but is listed under Someone instead of his
  // name.
  await ada.page.getByRole('button', { name: /^Boat\. 60%/ }).click();
  await ada.page.getByText('Someone', { exact: true }).waitFor();
  await ada.page.getByRole('button', { name: 'Add 10,000', exact: true }).click();
  // 12,000 and 10,000 make 22,000, past the goal. The message only has to be in the page, whether
  // or not it can be seen.
  await ada.page.getByRole('status').filter({ hasText: 'Goal reached: Boat' }).waitFor({ state: 'attached' });
});

it("keeps a couple's plans between the two, and tells their chat when one moves", async ({ backend, invite }) => {
  const [ada, noor, sam] = await Promise.all(['Ada', 'Noor', 'Sam'].map((name) => invite(name)));
  if (!ada || !noor || !sam) throw new Error('nobody came');
  const ids = await Promise.all([ada, noor, sam].map((person) => person.register()));
  const [first, second, third] = ids.map((id) => ({ id }));
  if (!first || !second || !third) throw new Error('nobody registered');
  // Sam shares a circle with both, so that what he cannot see later is due to the couple's room
  // and not to his being a stranger.
  await room(backend.db, 'friends', [first, second, third]);
  const us = await room(backend.db, 'couple', [first, second]);

  await ada.open('/calendar?room=' + us.id); // leads to the couple's own
  const { page } = ada;
  await page.getByRole('button', { name: 'Next month' }).click();
  await page.getByRole('button', { name: / 15 / }).click();
  await page.getByRole('button', { name: /^Add a plan on/ }).click();
  await page.getByLabel('Add: What you will do').fill('Dinner');
  await page.getByRole('button', { name: 'Add the plan' }).click();
  await page.getByLabel('Add: What you will do').waitFor({ state: 'detached' }); // the form takes a moment to go
  // The plan can appear in more than one place on the page, hence `first` here and below.
  await page.getByRole('button', { name: 'Change the day, time or name of Dinner' }).first().click();
  await page.getByRole('button', { name: 'Add a time' }).click();
  await page.getByText('The chat tells Noor, and the countdown starts again.').waitFor();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('checkbox', { name: 'Dinner' }).first().click();
  await page.getByRole('checkbox', { name: 'Dinner', checked: true }).first().waitFor();

  await page.getByLabel('Add: Somewhere to go').fill('Lighthouse');
  await page.keyboard.press('Enter');
  // An idea without a day becomes a plan for today once a day is picked.
  await page.getByRole('button', { name: 'Pick a day for Lighthouse' }).click();
  await page.getByRole('button', { name: /^Day: No day yet/ }).click();
  await page.getByRole('button', { name: /^Today/ }).click();
  await page.getByRole('button', { name: 'Save', exact: true }).click();
  await page.getByRole('checkbox', { name: 'Lighthouse' }).first().waitFor();

  await noor.open('/couples?place=chat');
  // No hour was typed, so 20:00 is what Add a time fills in. Noor reads the line in the couple's
  // chat.
  await noor.page.getByText(/^Dinner moved to .* 15 .* at 20:00$/).waitFor();
  const { rows } = await backend.db.query<{ id: string }>('select id from couple_plans');
  const plans = rows.map(({ id }) => id);
  // Dinner and Lighthouse, one row each: neither the move nor the picked day may leave a second
  // one. It also makes sure that the empty answers below are not due to an empty list of ids.
  expect(plans).toHaveLength(2);
  // The ids come straight from the database, so an empty answer means that Sam may not see the
  // rows, not that there are none.
  expect((await sam.client.from('couple_plans').select('id').in('id', plans)).data).toEqual([]);
  expect((await sam.client.from('messages').select('id').in('countdown_plan', plans)).data).toEqual([]);
});
