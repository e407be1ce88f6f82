/*
 * Runs the goals, lists and events code as two people, Ada and Noor, against a database. What the
 * code under test has no call for, such as thousands of rows, goes in by SQL. One room serves all
 * the tests, so those with goals and lists close or remove what they made: later ones expect to
 * find only their own.
 */
import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

/**
 * Imported inside the function, so that each person gets these modules through withPeople, with
 * calls such as ada.readGoals.
 */
const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./goals')),
  ...(await import('./lists')),
  ...(await import('./events')),
  ...(await import('@/backend/data/storeOnce')),
})).extend('circle', { scope: 'file' }, async ({ backend, ada, noor }) => {
  const { rows } = await backend.db.query<{ id: string }>(
    `insert into constellations (name, kind, share_place, share_glow, share_activity, share_battery)
     values ('Kitchen', 'friends', true, true, true, true) returning id`,
  );
  const id = rows[0]?.id ?? '';
  // Both have to be in the room before either reads or writes there.
  for (const person of [ada, noor]) {
    await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [id, person.id]);
  }
  return id;
});

it('adds up what a goal was given, however much that is, until it is closed', async ({
  backend,
  ada,
  noor,
  circle,
}) => {
  expect(await ada.readGoals(circle)).toEqual([]);
  // The spaces around the title and the targetDays that doesn't fit a sum are there to be dropped.
  const id = await ada.makeGoal(circle, { title: ' Boat ', kind: 'sum', target: 5000, targetDays: 3 });
  await noor.addToGoal(id, 700, ' ');
  // 2,300 rows of 1, so the sum comes out at 3000 with Noor's 700 only if readParts gets past the
  // first range. They name no user, which leaves hers the only one with her id.
  await backend.db.query(
    `insert into goal_contributions (goal_id, amount) select $1, 1 from generate_series(1, 2300)`,
    [id],
  );
  const [goal] = await ada.readGoals(circle);
  expect(goal).toMatchObject({ title: 'Boat', target: 5000, targetDays: null, soFar: 3000, createdBy: ada.id });
  const hers = goal?.parts.find(({ userId }) => userId === noor.id);
  expect(hers).toMatchObject({ amount: 700, note: null });
  await noor.takeBack(hers?.id ?? '');
  await ada.closeGoal(id);
  expect(await noor.readGoals(circle)).toEqual([]);
  // 3000 less the 700 taken back. Closed goals leave readGoals but can still be read by id.
  expect(await noor.readGoal(id)).toMatchObject({ status: 'closed', soFar: 2300 });
  expect(await noor.readGoal(randomUUID())).toBeNull();
});

it('keeps the first tick of an item, and shows all of them', async ({ backend, ada, noor, circle }) => {
  const id = await ada.makeList(circle, 'Soup');
  for (const item of ['Leeks ', 'Bread']) await noor.addItem(id, item);
  const items = () => ada.readItems(id);
  const [leeks] = await items();
  await ada.setDone(leeks?.id ?? '', true);
  // Noor's tick comes second and must change nothing, so the item stays Ada's.
  await noor.setDone(leeks?.id ?? '', true);
  expect((await items()).map(({ body, doneBy }) => [body, doneBy])).toEqual([
    ['Leeks', ada.id],
    ['Bread', null],
  ]);
  // Only the time is cleared by this call, yet doneBy is expected to be null afterwards as well.
  await noor.setDone(leeks?.id ?? '', false);
  // Oldest first, so the second item is the bread.
  await noor.removeItem((await items())[1]?.id ?? '');
  expect(await items()).toMatchObject([{ body: 'Leeks', doneAt: null, doneBy: null }]);
  // Together with the leeks that makes 5201, far more than a single range should be trusted to
  // bring.
  await backend.db.query('insert into list_items (list_id, body) select $1, i from generate_series(1, 5200) i', [id]);
  expect(await items()).toHaveLength(5201);
  await ada.removeList(id);
  expect(await ada.readLists(circle)).toEqual([]);
});

it('stores once what is sent again because the answer was lost', async ({ ada, circle }) => {
  const withId = ada.createIds();
  // Stores and then throws, as when the row was saved but the answer never came, and then sends
  // the same text again. The second try must get the first one's id for the row to be stored once.
  const send = async (text: string, store: (id: string) => Promise<unknown>, isThere?: (id: string) => boolean) => {
    const lost = withId(text, async (id) => {
      await store(id);
      throw new Error('no answer');
    });
    await lost.catch(() => {});
    await withId(text, store, isThere);
  };
  await send('Soup', (id) => ada.makeList(circle, 'Soup', id));
  const [soup] = await ada.readLists(circle);
  const add = (id: string) => ada.addItem(soup?.id ?? '', 'Leeks', id);
  await send('Leeks', add);
  // The try before it ended well, so the same text now gets a new id, and the list holds two.
  await withId('Leeks', add); // another one
  expect(await ada.readLists(circle)).toEqual([soup]);
  expect(await ada.readItems(soup?.id ?? '')).toHaveLength(2);
  await ada.removeList(soup?.id ?? '');

  const goal = { title: 'Nights', kind: 'streak' } as const;
  await send('Nights', (id) => ada.makeGoal(circle, goal, id));
  const [made, ...others] = await ada.readGoals(circle);
  expect([made?.title, others]).toEqual(['Nights', []]);
  const night = (id: string) => ada.addToGoal(made?.id ?? '', 1, '', id);
  await send('1', night);
  // The lost night is the second. As isThere says it has arrived, the next try gets a fresh id and
  // adds a third.
  await send('1', night, () => true); // seen, so the next press means one more
  expect((await ada.readGoals(circle))[0]?.soFar).toBe(3);
  await ada.closeGoal(made?.id ?? '');
});

it('reads sixty dates for a circle, and all of them for a couple', async ({ backend, ada, noor, circle }) => {
  const hours = (n: number) => new Date(Date.now() + n * 3_600_000);
  // Began 11 hours ago, so it is still within the 12 hours that readEvents looks back. The blank
  // place and note should come back as null.
  const event = { id: randomUUID(), title: 'Walk', at: hours(-11), place: ' ', note: '' };
  expect(await ada.makeEvent(circle, event)).toBe(event.id);
  expect(await ada.makeEvent(circle, event)).toBe(event.id);
  // At 13 hours it is just too old for readEvents, though readAllEvents from 48 hours back finds
  // it.
  await ada.makeEvent(circle, { ...event, id: randomUUID(), at: hours(-13) });
  await noor.replyTo(event.id, 'maybe');
  // Replaces the maybe, so a single reply is expected.
  await noor.replyTo(event.id, 'coming');
  expect(await ada.readEvents(circle)).toEqual([
    { ...event, place: null, note: null, createdBy: ada.id, replies: [{ userId: noor.id, reply: 'coming' }] },
  ]);
  // 149 dates. i / 2 is a whole-number division, so 2 and 3 both give day 1: pairs at the same
  // moment, which try the paging where times are equal.
  await backend.db.query(
    `insert into events (id, constellation_id, title, at)
     select gen_random_uuid(), $1, 'Walk', now() + (i / 2) * interval '1 day' from generate_series(2, 150) i`,
    [circle],
  );
  expect(await ada.readEvents(circle)).toHaveLength(60);
  // 149 and the two walks from before, each once although the pages overlap.
  expect(await ada.readAllEvents(circle, hours(-48))).toHaveLength(151);
  // The call doesn't throw, but the date must still be there.
  await noor.dropEvent(event.id); // Ada's
  expect(await ada.readEvents(circle)).toContainEqual(expect.objectContaining({ id: event.id }));
});

it('reads damaged rows as far as they can be read', ({ ada }) => {
  // A number for a title and a word for a time: both fall back, and the reply without a user is
  // kept with empty text.
  const event = ada.eventOf({ id: 'e', title: 7, at: 'soon' }, [{ event_id: 'e' }]);
  expect(event).toMatchObject({ title: '', at: new Date(Number.NaN), replies: [{ userId: '', reply: '' }] });
  // A number sent as text is still read, while the unknown kind and currency fall back.
  const goal = ada.goalOf({ id: 'g', kind: 'later', target_amount: '100', currency: 'oops' }, []);
  expect(goal).toMatchObject({ kind: null, target: 100, currency: 'NGN', soFar: 0, status: 'open' });
});
