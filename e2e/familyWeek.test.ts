import { meet } from './chatPage';
import { it } from './world';

it('takes a family of five through a list, a goal and a birthday', async ({ backend, invite }) => {
  const [ada, noor, sam, tom] = [await invite('Ada'), await invite('Noor'), await invite('Sam'), await invite('Tom')];
  const vera = await invite('Vera', { viewport: { width: 360, height: 640 } }); // the grandmother, on a small phone
  const family = [ada, noor, sam, tom, vera] as const;
  const { id, ids, member } = await meet(backend, 'family', [...family]);
  const [me] = ids;

  // Three in a shop: each ticks off one thing, and sees what the others have.
  const list = await ada.client.from('lists').insert({ constellation_id: id, title: 'Cake', created_by: me }).select();
  for (const body of ['Flour', 'Eggs', 'Candles']) {
    await ada.client.from('list_items').insert({ list_id: list.data?.[0]?.id, body, added_by: me }).throwOnError();
  }
  const shoppers = [ada, noor, sam].map(({ page }) => page);
  await Promise.all(shoppers.map((page) => page.goto(`/lists?room=${id}`)));
  await Promise.all(shoppers.map((page) => page.getByText('3 of 3 left').waitFor()));
  const things = ['Flour', 'Eggs', 'Candles'];
  await Promise.all(shoppers.map((page, at) => page.getByRole('checkbox', { name: things[at] }).click()));
  await Promise.all(shoppers.map((page) => page.getByText('0 of 3 left').waitFor()));

  // Two give the rest of what a goal needs at the same moment.
  const goal = { constellation_id: id, title: 'A present', kind: 'sum', target_amount: 2_000, created_by: me };
  const made = await ada.client.from('goals').insert(goal).select();
  const givers = [ada, noor].map(({ page }) => page);
  await Promise.all(givers.map((page) => page.goto(`/goal/${made.data?.[0]?.id}`)));
  await Promise.all(givers.map((page) => page.getByRole('button', { name: 'Add 1,000' }).click()));
  await ada.page.reload();
  await ada.page.getByText(/^Reached on /).waitFor();

  // The others learn the day of the grandmother's birthday.
  await vera.client.rpc('set_my_birthday', { p_month: 6, p_day: 1 });
  await ada.page.goto(`/person/${member[4]}?room=${id}`);
  await ada.page.getByText(/1 June/).waitFor();
});
