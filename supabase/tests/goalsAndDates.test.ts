/*
 * Checks against a Postgres database who may read, write and change the goals, lists and dates of
 * a room, and what becomes of them when people leave. One database serves the whole run, and
 * `circle` adds new people and rooms for a test, so a query without a `where` finds just what its
 * caller may see. Statements sent through a person's `ask` run under that person's rights and are
 * the ones being judged, while `db.query` goes past those rights to set a scene or look behind it.
 * A refusal shows as an error or, where a row is merely out of reach, as an empty result.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/**
 * A policy that stops an insert answers with Postgres's own message, while `create_event` raises
 * `not_allowed`, so both count as a refusal.
 */
const HIDDEN = /row-level security|not_allowed/;

/**
 * The keys of `row` serve as column list and select list, and Postgres casts the JSON values to
 * the column types. Columns left out get their defaults instead of null. The names go into the SQL
 * as they are, so they must be plain column names.
 */
const add = async (by: Person, table: string, row: Record<string, unknown>): Promise<string> => {
  const [made] = await by.ask<{ id: string }>(
    `insert into ${table} (${Object.keys(row)}) select ${Object.keys(row)} from json_populate_record(null::${table}, $1) returning id`,
    [JSON.stringify(row)],
  );
  return made?.id ?? '';
};
/**
 * The default stands for the whole third argument: a call without it gets a new id, and a call
 * with it must bring an id. Passing the same id again is how a test repeats a save.
 */
const makeDate = (by: Person, at: string, { id, title = 'Walk', when = '2999-01-01' } = { id: randomUUID() }) =>
  by.ask<{ id: string }>('select create_event($1, $2, $3, $4) as id', [id, at, title, when]);

/** A circle of Ada, Noor and Sam with one of everything, all of it Noor's; Sam has left, and Ada and Noor are a couple. */
async function circle() {
  const [ada, noor, sam, stray] = await people(db, 'Ada', 'Noor', 'Sam', 'Stray');
  // Ada comes first and so enters as the host, which gives her the admin's rights used further
  // down. Stray is in neither room.
  const { id, member } = await room(db, 'friends', [ada, noor, sam]);
  const us = await room(db, 'couple', [ada, noor]);
  const own = { constellation_id: id, created_by: noor.id };
  const goal = await add(noor, 'goals', { ...own, title: 'Boat', kind: 'sum', target_amount: 5000 });
  const list = await add(noor, 'lists', { ...own, title: 'Soup' });
  const item = await add(noor, 'list_items', { list_id: list, body: 'Leeks', added_by: noor.id });
  const event = randomUUID();
  await makeDate(noor, id, { id: event });
  // The 700 and the reply are Sam's own. He is still a member when `circle` returns, and a test
  // that needs him gone removes him.
  await add(sam, 'goal_contributions', { goal_id: goal, user_id: sam.id, amount: 700 });
  await sam.ask(`insert into event_replies values ($1, $2, 'coming')`, [event, sam.id]);
  return { ada, noor, sam, stray, id, us, member, goal, list, item, event, own };
}

const TABLES = ['goals', 'goal_contributions', 'lists', 'list_items', 'events', 'event_replies'];

it('shows a room its plans and nobody else, also not who has left', async () => {
  const { ada, noor, sam, stray, id, us, member, goal, list, item, event } = await circle();
  // The function takes the id of a membership, not of a user, hence the lookup.
  await ada.ask('select remove_member($1)', [member[sam.id]]);
  // `select from` asks for no columns but still returns one empty row per visible row, so the
  // length is the count. The results keep the order of `TABLES`.
  const counts = async (by: Person) =>
    Promise.all(TABLES.map(async (table) => (await by.ask(`select from ${table}`)).length));
  // The second count stays 1, because Sam's contribution outlives his membership, while his reply
  // is gone.
  expect(await counts(ada)).toEqual([1, 1, 1, 1, 1, 0]); // Sam is no longer expected
  for (const person of [sam, stray]) {
    // The rows carry the person's own id, so a false name can't be the ground for the refusal.
    const mine = { constellation_id: id, created_by: person.id, title: 'Mine' };
    expect(await counts(person)).toEqual([0, 0, 0, 0, 0, 0]);
    const refusals = [
      add(person, 'goals', { ...mine, kind: 'streak' }),
      add(person, 'goal_contributions', { goal_id: goal, user_id: person.id, amount: 1 }),
      add(person, 'lists', mine),
      add(person, 'list_items', { list_id: list, body: 'Mine', added_by: person.id }),
      makeDate(person, id),
      person.ask(`insert into event_replies values ($1, $2, 'coming')`, [event, person.id]),
    ].map(refusalOf);
    for (const refusal of await Promise.all(refusals)) expect(refusal).toMatch(HIDDEN);
    // Deleting rows that one can't see raises no error, so `returning` has to show that nothing
    // was hit.
    for (const table of ['goal_contributions', 'lists', 'list_items', 'events']) {
      expect(await person.ask(`delete from ${table} returning 1`)).toEqual([]);
    }
    expect(await person.ask('update list_items set done_at = now() where id = $1 returning 1', [item])).toEqual([]);
  }
  // what the couple plans, the third of the circle can't read
  const theirs = await add(noor, 'lists', { constellation_id: us.id, created_by: noor.id, title: 'Ours' });
  const [bo] = await people(db, 'Bo');
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [id, bo.id]);
  expect(await bo.ask('select from lists where id = $1', [theirs])).toEqual([]);
  // Bo came after all this was written and still sees it. His one list is Soup, although the
  // couple's makes two.
  expect(await counts(bo)).toEqual([1, 1, 1, 1, 1, 0]);
});

it('lets nobody write in the name of another, or move a row to another room', async () => {
  const { ada, noor, id, us, goal, list, item, event, own } = await circle();
  // Ada is a member here, so it is the name in the row that must stop her. Noor owns what she
  // updates, and even `list_id = list_id`, which changes nothing, is refused: naming the column is
  // enough.
  const refusals = [
    add(ada, 'goals', { ...own, title: 'Hers', kind: 'streak' }),
    add(ada, 'goal_contributions', { goal_id: goal, user_id: noor.id, amount: 1 }),
    add(ada, 'lists', { ...own, title: 'Hers' }),
    add(ada, 'list_items', { list_id: list, body: 'Hers', added_by: noor.id }),
    ada.ask(`insert into event_replies values ($1, $2, 'cannot')`, [event, noor.id]),
    noor.ask('update goals set constellation_id = $1', [us.id]),
    noor.ask('update goals set title = $1', ['Other']),
    noor.ask('update list_items set list_id = list_id'),
    noor.ask('update events set constellation_id = $1', [us.id]),
  ].map(refusalOf);
  for (const refusal of await Promise.all(refusals)) {
    expect(refusal).toMatch(/row-level security|permission denied/);
  }
  expect(await ada.ask(`update goals set status = 'closed' returning 1`)).toEqual([]); // Noor's
  expect(await ada.ask('delete from goal_contributions returning 1')).toEqual([]); // Sam's
  await noor.ask(`insert into event_replies values ($1, $2, 'maybe')`, [event, noor.id]);
  // Unlike the updates above, this one passes, but the two ids stay as they were. The row found
  // under 'maybe' still belongs to Noor and the same event.
  await noor.ask('update event_replies set user_id = $1, event_id = $2 where user_id = $3', [
    ada.id,
    randomUUID(),
    noor.id,
  ]);
  expect(await noor.ask(`select event_id, user_id from event_replies where reply = 'maybe'`)).toEqual([
    { event_id: event, user_id: noor.id },
  ]);
  // an admin tidies up
  expect(await ada.ask('delete from lists where constellation_id = $1 returning 1', [id])).toHaveLength(1);
  // The item goes with its list.
  expect(await ada.ask('select from list_items where id = $1', [item])).toEqual([]);
});

// Each case must fail with 23514, the code of a check constraint. `NaN` travels as text because
// JSON has no such number. Postgres's numeric type accepts it and sorts it above other numbers, so
// a lower bound alone would let it in.
it.each([
  ['goals', { title: ' ', kind: 'streak' }],
  ['goals', { title: 'Boat', kind: 'walk' }],
  ['goals', { title: 'Boat', kind: 'sum', target_amount: 'NaN' }],
  ['goals', { title: 'Boat', kind: 'days', target_days: 367 }],
  ['goals', { title: 'Boat', kind: 'days', target_amount: 5 }],
  ['goals', { title: 'Boat', kind: 'streak', due_on: '3000-01-01' }],
  ['goal_contributions', { amount: 'NaN' }],
  ['goal_contributions', { amount: 0 }],
  ['goal_contributions', { amount: 1e12 }],
  ['list_items', { body: '\n' }],
])('refuses %s of %j', async (table, row) => {
  const { noor, goal, list, own } = await circle();
  // Supplies a valid parent and owner, so that only the values of the case can be at fault.
  const parent = {
    goals: own,
    goal_contributions: { goal_id: goal, user_id: noor.id },
    list_items: { list_id: list, added_by: noor.id },
  }[table];
  await expect(add(noor, table, { ...parent, ...row })).rejects.toMatchObject({ code: '23514' });
});

it('keeps a closed goal as it is', async () => {
  const { noor, sam, goal } = await circle();
  await noor.ask(`update goals set status = 'closed'`);
  const given = { goal_id: goal, user_id: sam.id, amount: 1 };
  expect(await refusalOf(add(sam, 'goal_contributions', given))).toBe('goal_closed');
  // While the goal is closed, the delete finds nothing, although the 700 is Sam's and he may
  // remove it once the goal is open again.
  expect(await sam.ask('delete from goal_contributions returning 1')).toEqual([]);
  expect(await sam.ask('select closed_at is not null as closed from goals')).toEqual([{ closed: true }]);
  await noor.ask(`update goals set status = 'open'`);
  await add(sam, 'goal_contributions', given);
  // Two rows go: the 700 from `circle` and the 1 added after reopening. The attempt on the closed
  // goal left none.
  expect(await sam.ask('delete from goal_contributions returning 1')).toHaveLength(2);
});

it('dates a tick by its own clock, and keeps the first', async () => {
  const { ada, noor, item } = await circle();
  // `fresh` tells whether the stored time lies within the last minute, whatever time was sent. It
  // is null when `done_at` is null.
  const tick = (by: Person, at: string | null) =>
    by.ask(
      `update list_items set done_at = $2 where id = $1
       returning done_by, done_at between now() - interval '1 minute' and now() as fresh`,
      [item, at],
    );
  expect(await tick(ada, '1980-01-01')).toEqual([{ done_by: ada.id, fresh: true }]);
  // A second tick changes neither the time nor the name, so Ada stays the one who did it. Clearing
  // is open to Noor too, and empties both.
  expect(await tick(noor, '2100-01-01')).toEqual([{ done_by: ada.id, fresh: true }]);
  expect(await tick(noor, null)).toEqual([{ done_by: null, fresh: null }]);
});

it('makes a date once, as its author saved it last, and says nothing of ids from elsewhere', async () => {
  const { ada, noor, stray, id, us } = await circle();
  const event = { id: randomUUID(), title: 'Dinner' };
  expect(await makeDate(noor, id, event)).toEqual([{ id: event.id }]);
  await ada.ask(`insert into event_replies values ($1, $2, 'coming')`, [event.id, ada.id]);
  const replies = () => ada.ask('select reply from event_replies where event_id = $1', [event.id]);
  // Saving the same content again succeeds and leaves Ada's reply alone, so a repeated request
  // does no harm.
  expect(await makeDate(noor, id, event)).toEqual([{ id: event.id }]);
  expect(await replies()).toHaveLength(1);
  const better = { ...event, title: 'Late dinner', when: '2999-05-02T21:00:00Z' };
  expect(await makeDate(noor, id, better)).toEqual([{ id: event.id }]);
  expect(await replies()).toEqual([]); // she said so to something else
  const saved = () => ada.ask('select title, at::text from events where id = $1', [event.id]);
  expect(await saved()).toEqual([{ title: better.title, at: '2999-05-02 21:00:00+00' }]);
  const elsewhere = await room(db, 'friends', [stray]);
  // In turn: a member who isn't the author, the author with another of her rooms, a stranger using
  // the id in his own room, and a stranger in a room he isn't in. The answers are identical, so
  // none gives away that the id exists.
  const refusals = [
    makeDate(ada, id, event),
    makeDate(noor, us.id, event),
    makeDate(stray, elsewhere.id, event),
    makeDate(stray, id),
  ].map((work) => expect(work).rejects.toMatchObject({ message: 'not_allowed', code: '42501' }));
  await Promise.all(refusals);
  expect(await saved()).toMatchObject([{ title: better.title }]);
  // The year 2999 passes above and 3000 doesn't. `infinity` needs its own case, being a valid
  // timestamp in Postgres.
  for (const when of ['3000-01-01', 'infinity']) {
    await expect(makeDate(noor, id, { id: randomUUID(), title: 'Far', when })).rejects.toMatchObject({ code: '23514' });
  }
});

it('passes open goals on when somebody leaves, and keeps totals when an account goes', async () => {
  const { ada, noor, sam, id, goal, event } = await circle();
  // Gives Sam a reply to a date that is over, besides the one to come, before his account goes.
  await makeDate(sam, id, { id: randomUUID(), title: 'Past', when: '2020-01-01' });
  await sam.ask(`insert into event_replies select id, $1, 'coming' from events where title = 'Past'`, [sam.id]);
  const owner = async () => (await db.query('select created_by from goals where id = $1', [goal])).rows;
  await noor.ask('select leave_constellation($1)', [id]);
  expect(await owner()).toEqual([{ created_by: ada.id }]);
  await ada.ask('select leave_constellation($1)', [id]); // the last admin
  expect(await owner()).toEqual([{ created_by: sam.id }]);
  const [bo] = await people(db, 'Bo');
  // Somebody has to remain in the room to inherit the goal and read the totals once Sam is gone.
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [id, bo.id]);
  await sam.ask('select delete_my_account()');
  // The amount stays and only the link to the person is cleared, so the sum is still 700.
  expect(await bo.ask('select user_id, amount::int from goal_contributions')).toEqual([{ user_id: null, amount: 700 }]);
  expect((await db.query('select from event_replies where event_id = $1', [event])).rows).toEqual([]);
  expect(await owner()).toEqual([{ created_by: bo.id }]);
});
