/*
 * Checks what the two of a couple, a former member, a shared friend and a stranger can read and
 * change in a couple's tables, functions and files. The tests share one database and nothing is
 * cleared between them, so each builds its own people with couple() and looks at rows through a
 * person or by an id. Calls through a person's ask run with that person's rights, while db.query
 * arranges or inspects what those rights would not reach. Refusals are told apart by SQLSTATE or
 * by the message of the function.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type World = { ada: Person; noor: Person; ex: Person; friend: Person; stranger: Person; us: TestRoom };

/** A couple; somebody who was in this very room before and is in another couple now; a friend of both; a stranger. */
async function couple(): Promise<World> {
  // Other is there to be the partner in the ex's present couple and is not returned, since no test
  // acts as them.
  const [ada, noor, ex, other, friend, stranger] = await people(db, 'Ada', 'Noor', 'Ex', 'Other', 'Friend', 'Stray');
  const us = await room(db, 'couple', [ada, noor]);
  await room(db, 'couple', [ex, other]);
  // Without this row the ex would merely be somebody from another couple; with it the tests also
  // cover a person who was once in this room.
  await db.query('insert into private.past_rooms values ($1, $2)', [ex.id, us.id]);
  await room(db, 'friends', [ada, noor, friend]);
  return { ada, noor, ex, friend, stranger, us };
}

/**
 * The columns come from the keys of the row, so more can add one, such as skipped, or replace one,
 * such as user_id to write in another's name. Columns that are not named keep their defaults. For
 * the round 'daily:2027-01-02' the deck becomes 'daily'.
 */
const answers = async (by: Person, { id }: TestRoom, round: string, answer: object, more: object = {}) => {
  const row = {
    constellation_id: id,
    user_id: by.id,
    round,
    deck: round.split(':')[0],
    prompt: 'd01',
    answer,
    ...more,
  };
  const columns = Object.keys(row);
  return by.ask(
    `insert into couple_answers (${columns}) select ${columns} from json_populate_record(null::couple_answers, $1) returning *`,
    [JSON.stringify(row)],
  );
};

/** Everything that the API can be asked about a round, in one text. */
async function everythingFor(by: Person, { id }: TestRoom, round: string): Promise<string> {
  // An answer could leak without being selected: through a filter that matches it, an aggregate
  // over it, or the returning of a delete or update. The third query names the word itself if its
  // filter finds a row. A refused delete or update becomes its error code, because one rejection
  // would otherwise make Promise.all drop the other results.
  const asked = [
    by.ask('select * from couple_answers'),
    by.ask('select round from couple_answers where round = $1 and user_id <> $2', [round, by.id]),
    by.ask(`select 'Lantern' as found from couple_answers where answer ->> 'text' like 'Lan%'`),
    by.ask(
      `select max(answer ->> 'text') as most, sum(length(answer::text)) as long from couple_answers
      where user_id <> $1 having count(*) > 0`,
      [by.id],
    ),
    by.ask(`delete from couple_answers returning *`).catch(({ code }) => code),
    by.ask(`update couple_answers set answer = answer returning *`).catch(({ code }) => code),
    by.ask('select couple_round_lines($1, $2)', [id, round]),
    by.ask('select * from couple_waiting($1)', [id]),
    by.ask('select couple_days_together($1)', [id]),
  ];
  return JSON.stringify(await Promise.all(asked));
}

it('seals an answer until the other one has answered, and opens it for nobody else', async () => {
  const { ada, noor, ex, friend, stranger, us } = await couple();
  const [round, skipped] = ['daily:2027-01-02', 'daily:2027-01-03'];
  for (const each of [round, skipped]) await answers(noor, us, each, { text: 'Lantern' });
  // A skip is a row but does not open the other's answer. The round still waits for Ada below,
  // where skipped: false speaks of Noor's row, and Ada counts one row in the table, her own skip.
  await answers(ada, us, skipped, {}, { skipped: true });

  const waiting = [
    { round: skipped, skipped: false },
    { round, skipped: false },
  ];
  expect(await ada.ask('select * from couple_waiting($1)', [us.id])).toEqual(waiting);
  expect(await ada.ask('select count(*)::int as n from couple_answers')).toEqual([{ n: 1 }]);
  for (const person of [ada, ex, friend, stranger]) {
    // The name goes into both sides of the comparison so that a failure shows whose view held the
    // answer.
    expect([person.name, await everythingFor(person, us, round)]).toEqual([
      person.name,
      expect.not.stringMatching(/Lan/),
    ]);
  }
  for (const person of [ex, friend, stranger]) {
    expect(await person.ask('select * from couple_waiting($1)', [us.id])).toEqual([]);
    await expect(answers(person, us, round, { text: 'Mine' })).rejects.toMatchObject({ code: '42501' });
  }
  // The codes keep three rules apart: 23505 is a second row by the same person for a round, here
  // after a skip; 23514 is an empty answer not marked as a skip; 42501 is a row written in the
  // other's name.
  await expect(answers(ada, us, skipped, { text: 'After all' })).rejects.toMatchObject({ code: '23505' });
  await expect(answers(ada, us, round, {})).rejects.toMatchObject({ code: '23514' });
  await expect(answers(ada, us, round, { text: 'For her' }, { user_id: noor.id })).rejects.toMatchObject({
    code: '42501',
  });
  await expect(answers(ada, us, 'trivia:food', { picks: [1] })).rejects.toMatchObject({ code: '42501' });
  // what is told as it happens says that something waits, and the row itself is never sent
  const { rows: told } = await db.query<{ topic: string; payload: object }>(
    `select topic, payload from realtime.messages where event = 'answers_changed' and topic like $1 || '%'`,
    [`answers:${us.id}`],
  );
  // The part of the topic after @ is the id of the person told. Several answers were sent, so a
  // set is compared, and it must hold both of the two and nobody else.
  expect(new Set(told.map(({ topic }) => topic.split('@')[1]))).toEqual(new Set([ada.id, noor.id]));
  expect(JSON.stringify(told)).not.toContain('Lan');
  // Tables in a publication have their row changes streamed with their contents, so this one must
  // be in none.
  expect((await db.query(`select from pg_publication_tables where tablename = 'couple_answers'`)).rows).toEqual([]);

  await answers(ada, us, round, { text: 'Boat' });
  const open = `select answer ->> 'text' as said from couple_answers where round = $1 order by 1`;
  for (const person of [ada, noor]) {
    expect(await person.ask(open, [round])).toEqual([{ said: 'Boat' }, { said: 'Lantern' }]);
    // Both days now have a row from Ada and one from Noor, yet the count is 1: the day that Ada
    // skipped adds nothing.
    expect(await person.ask('select couple_days_together($1) as days', [us.id])).toEqual([{ days: 1 }]);
  }
});

it('shows the three lines of two truths and a lie, and never which is the lie', async () => {
  const { ada, noor, stranger, us } = await couple();
  const round = `truths:${noor.id}:m8k2`;
  const lines = async (by: Person) => (await by.ask('select couple_round_lines($1, $2) as it', [us.id, round]))[0]?.it;
  expect(await lines(ada)).toBeNull();
  await answers(noor, us, round, { lines: ['One', 'Two', 'Three'], lie: 2 });
  // The answer holds lie: 2 beside the lines, and the exact comparison proves that only the lines
  // come back. A stranger gets null, just as Ada did before there was anything to show.
  expect([await lines(ada), await lines(stranger)]).toEqual([['One', 'Two', 'Three'], null]);
  const other = `truths:${ada.id}:m8k3`; // Ada's own round: what Noor puts there is no line of hers
  await answers(noor, us, other, { pick: 1, lines: ['Guessed'] });
  expect(await ada.ask('select couple_round_lines($1, $2) as it', [us.id, other])).toEqual([{ it: null }]);
});

// What one of the two may do with what the other one made, and with their own.
const TABLES = {
  couple_memories: {
    // A change that sets a column to itself alters nothing; it tests whether the column may be
    // written at all. In other, change lists what the partner may do to the author's row, and
    // delete is the outcome expected when the partner tries.
    row: (by: Person, { id }: TestRoom) => ({
      constellation_id: id,
      author: by.id,
      kind: 'photo',
      title: 'Lanterns',
      media_path: `${id}/${by.id}/memory-m8k2.jpg`,
      happened_on: '2026-01-02',
    }),
    changes: [`title = 'Boats'`, 'constellation_id = constellation_id'],
    other: { change: [], delete: 0 },
  },
  couple_plans: {
    // The partner may correct a title but not write the room, added_by or done_at. Ticking a plan
    // off goes through set_plan_done, which also settles who did it.
    row: (by: Person, { id }: TestRoom) => ({
      constellation_id: id,
      added_by: by.id,
      kind: 'date',
      title: 'Lanterns',
      on_date: '2027-02-14',
      at_time: '19:30',
    }),
    changes: [`title = 'Boats'`, 'constellation_id = constellation_id', 'added_by = added_by', 'done_at = now()'],
    other: { change: [`title = 'Boats'`], delete: 0 },
  },
  couple_settings: {
    // Here delete is null rather than 0: the statement itself is refused, for the one who wrote
    // the row as well, whereas 0 means that it ran and found no row it could remove.
    row: (by: Person, { id }: TestRoom) => ({ constellation_id: id, accent: 'teal', updated_by: by.id }),
    changes: [`accent = 'plum'`],
    other: { change: [], delete: null },
  },
} as const;

it.each(Object.entries(TABLES))('%s belong to the two alone', async (table, { row, changes, other }) => {
  const { ada, noor, ex, friend, stranger, us } = await couple();
  const add = (by: Person, what: object) => {
    const columns = Object.keys(what);
    return by.ask(
      `insert into ${table} (${columns}) select ${columns} from json_populate_record(null::${table}, $1) returning 1`,
      [JSON.stringify(what)],
    );
  };
  for (const person of [ex, friend, stranger]) {
    await expect(add(person, row(person, us))).rejects.toMatchObject({ code: '42501' });
  }
  await expect(add(noor, row(ada, us))).rejects.toMatchObject({ code: '42501' }); // in the other's name
  await add(ada, row(ada, us));
  expect(await noor.ask(`select 1 from ${table}`)).toHaveLength(1);

  // Gives the number of rows touched, null when the right is missing (42501), or any other error
  // code as text. For outsiders both 0 and null will do, and toBeFalsy accepts just these; an
  // unexpected code is a non-empty string and fails the test.
  const outcome = (by: Person, statement: string) =>
    by.ask(`${statement} returning 1`).then(
      (rows) => rows.length,
      ({ code }: { code: string }) => (code === '42501' ? null : code),
    );
  for (const person of [ex, friend, stranger]) {
    expect(await person.ask(`select 1 from ${table}`)).toEqual([]);
    for (const change of changes) expect(await outcome(person, `update ${table} set ${change}`)).toBeFalsy();
    expect(await outcome(person, `delete from ${table}`)).toBeFalsy();
  }
  // The literal types from as const would not let includes take an arbitrary change, so the list
  // is widened to plain strings first.
  const mayChange: readonly string[] = other.change;
  for (const change of changes) {
    expect([change, await outcome(noor, `update ${table} set ${change}`)]).toEqual([
      change,
      mayChange.includes(change) ? 1 : null,
    ]);
  }
  // Noor tries first, and her attempt must leave the row in place, or Ada's delete after it would
  // have nothing to count.
  expect(await outcome(noor, `delete from ${table}`)).toBe(other.delete);
  expect(await outcome(ada, `delete from ${table}`)).toBe(other.delete === null ? null : 1);
});

it('keeps a colour for the room that it was chosen for', async () => {
  const { ada, noor, ex, us } = await couple();
  // One row per room: a second choice replaces the first. The upsert also writes constellation_id,
  // so that column has to be writable, though on a conflict it receives the value it already had.
  const choose = (by: Person, roomId: string, accent: string) =>
    by.ask(
      `insert into couple_settings (constellation_id, accent, updated_by) values ($1, $2, $3)
       on conflict (constellation_id) do update set constellation_id = excluded.constellation_id,
         accent = excluded.accent, updated_by = excluded.updated_by`,
      [roomId, accent, by.id],
    );
  await choose(ada, us.id, 'teal');
  await choose(noor, us.id, 'plum');
  await expect(choose(noor, us.id, 'pink')).rejects.toMatchObject({ code: '23514' });
  await expect(choose(ex, us.id, 'sage')).rejects.toMatchObject({ code: '42501' });
  const theirs = (await ex.ask<{ id: string }>('select private.my_couple() as id'))[0]?.id;
  // As the room column is writable, Noor can try to move the row into the ex's couple. The
  // statement raises no error, so the check is that the room still has its row, with plum from her
  // earlier choice.
  await noor.ask('update couple_settings set constellation_id = $1, updated_by = $2', [theirs, noor.id]);
  const { rows } = await db.query('select accent from couple_settings where constellation_id = $1', [us.id]);
  expect(rows).toEqual([{ accent: 'plum' }]);
});

it('takes a photo only from where its author put it, and opens it to the two', async () => {
  const { ada, noor, ex, us } = await couple();
  const path = `${us.id}/${ada.id}/memory-m8k2.jpg`;
  await ada.ask(`insert into storage.objects (bucket_id, name, owner_id) values ('media', $1, $2)`, [path, ada.id]);
  const sees = (by: Person) => by.ask(`select 1 from storage.objects where name = $1`, [path]);
  expect(await sees(noor)).toEqual([]);
  // The day is put into the statement as SQL, not passed as a value, so that the database works
  // out current_date + 1 by its own date.
  const keep = (media: string, day = 'current_date') =>
    ada.ask(
      `insert into couple_memories (constellation_id, author, kind, title, media_path, happened_on)
       values ($1, $2, 'photo', 'Quay', $3, ${day})`,
      [us.id, ada.id, media],
    );
  // In turn: a file in the partner's folder, a path that climbs out of the author's folder, and a
  // name without the memory- prefix.
  for (const wrong of [
    `${us.id}/${noor.id}/memory-a.jpg`,
    `${us.id}/${ada.id}/../memory-a.jpg`,
    `${us.id}/${ada.id}/a.jpg`,
  ]) {
    await expect(keep(wrong)).rejects.toMatchObject({ code: '23514' });
  }
  // A date may lie one day ahead of the database's, as it can where the clock runs ahead, but not
  // two.
  await expect(keep(path, 'current_date + 2')).rejects.toMatchObject({ code: '23514' });
  await keep(path, 'current_date + 1');
  expect([(await sees(noor)).length, (await sees(ex)).length]).toEqual([1, 0]);

  // The memory was what let Noor see the file. Once it is gone she loses sight of it again, and
  // dead_files lists the path.
  await ada.ask('delete from couple_memories');
  expect(await sees(noor)).toEqual([]);
  expect((await db.query('select path from dead_files() where path = $1', [path])).rows).toEqual([{ path }]);
});

it('keeps who ticked a plan off first', async () => {
  const { ada, noor, ex, us } = await couple();
  const [plan] = await ada.ask<{ id: string }>(
    `insert into couple_plans (constellation_id, added_by, kind, title) values ($1, $2, 'eat', 'Jollof') returning id`,
    [us.id, ada.id],
  );
  const tick = async (by: Person, done: boolean) =>
    (await by.ask('select * from set_plan_done($1, $2)', [plan?.id, done]))[0];
  expect(await tick(noor, true)).toEqual({ done: true, done_by: noor.id });
  // A second tick changes nothing, so Noor stays the one who did it. Taking the tick away clears
  // the name, and the next tick could set a new one.
  expect(await tick(ada, true)).toEqual({ done: true, done_by: noor.id });
  expect(await tick(ada, false)).toEqual({ done: false, done_by: null });
  await expect(tick(ex, true)).rejects.toMatchObject({ message: 'no_such_plan' });
});

it('tells a change of the relationship status in the chat, once', async () => {
  const { ada, noor, ex, us } = await couple();
  const set = (by: Person, status: string | null) => by.ask('select set_relationship_status($1, $2)', [us.id, status]);
  // Five calls leave three lines in the chat: the repeated 'complicated' and the second null
  // change nothing and so say nothing.
  for (const status of ['complicated', 'complicated', 'married', null, null]) await set(ada, status);
  expect(await noor.ask(`select body from messages where kind = 'system' order by created_at`)).toEqual([
    { body: "Ada changed the relationship status to It's complicated." },
    { body: 'Ada changed the relationship status to Married.' },
    { body: 'Ada cleared the relationship status.' },
  ]);
  expect(await refusalOf(set(ada, 'sorted'))).toBe('bad_status');
  expect(await refusalOf(set(ex, 'married'))).toBe('not_allowed');
});

type Day = { kind?: string; at: [month: number, day: number, year?: number]; label?: string | null; id?: unknown };
/**
 * A missing year or id is sent as null, and a null id asks for a new date. The default label
 * applies to undefined alone, so a test can pass null to mean no label.
 */
const setDate = async (
  by: Person,
  { id: roomId }: Pick<TestRoom, 'id'>,
  { kind = 'other', at, label = 'Trip', id }: Day,
) =>
  (
    await by.ask<{ id: string }>('select set_couple_date($1, $2, $3, $4, $5, $6, $7) as id', [
      roomId,
      kind,
      at[0],
      at[1],
      at[2] ?? null,
      label,
      id ?? null,
    ])
  )[0]?.id;

it("keeps a couple's days, twelve others at most, out of the reach of other couples", async () => {
  const { ada, noor, ex, us } = await couple();
  const year = new Date().getFullYear();
  // 2023 has no 29 February and April has no 31st. The year + 11 is one too far, since year + 10
  // is accepted below, and 29 February without a year is accepted too.
  for (const [refusal, day] of [
    ['bad_date', { at: [2, 29, 2023] }],
    ['bad_date', { at: [4, 31] }],
    ['bad_date', { at: [1, 1, 1899] }],
    ['bad_date', { at: [6, 1, year + 11] }],
    ['bad_label', { at: [1, 1], label: ' ' }],
    ['bad_label', { at: [1, 1], label: 'x'.repeat(41) }],
    ['bad_kind', { at: [1, 1], kind: 'first kiss' }],
  ] satisfies [string, Day][]) {
    expect([day, await refusalOf(setDate(ada, us, day))]).toEqual([day, refusal]);
  }
  const wedding = await setDate(ada, us, { kind: 'wedding', at: [2, 29] });
  // A couple has one wedding: setting it again without an id rewrites the same row and returns its
  // id, here also dropping the label.
  expect(await setDate(noor, us, { kind: 'wedding', at: [12, 31, year + 10], label: null })).toBe(wedding);
  const trips = [];
  // Twelve others fill the limit, and the wedding does not count towards it. The thirteenth is
  // refused, while a call with the id of an existing date edits it and still passes.
  for (let month = 1; month <= 12; month++) trips.push(await setDate(ada, us, { at: [month, 1] }));
  expect(await refusalOf(setDate(noor, us, { at: [1, 2] }))).toBe('too_many_dates');
  expect(await setDate(noor, us, { at: [1, 2], id: trips[0] })).toBe(trips[0]);

  expect(await refusalOf(setDate(ex, us, { at: [1, 1] }))).toBe('not_allowed');
  const [theirs] = await ex.ask<{ id: string }>('select private.my_couple() as id');
  // The ex names dates of Ada's couple by id while acting for their own room. Neither call raises
  // an error, so the list is read afterwards: still twelve trips, none 'Stolen', and the wedding's
  // null label last, where Postgres sorts nulls.
  await setDate(ex, theirs as TestRoom, { at: [7, 7], label: 'Stolen', id: trips[0] });
  await ex.ask('select remove_couple_date($1)', [trips[1]]);
  const days = await ada.ask<{ label: string | null }>('select label from couple_dates order by label');
  expect(days.map(({ label }) => label)).toEqual([...Array(12).fill('Trip'), null]);
  await noor.ask('select remove_couple_date($1)', [trips[1]]);
  expect(await ada.ask('select from couple_dates')).toHaveLength(12);
});

it('marks a day for each of the two on the morning of it, by their own clock', async () => {
  const { ada, noor, us } = await couple();
  for (const [person, tz] of [
    [ada, 'Africa/Lagos'],
    [noor, 'Pacific/Auckland'],
  ] as const) {
    await person.ask('insert into notification_prefs (user_id, tz) values ($1, $2)', [person.id, tz]);
  }
  await setDate(ada, us, { kind: 'together', at: [2, 29, 2020] });
  await setDate(ada, us, { kind: 'wedding', at: [6, 12, 2029] });
  await setDate(ada, us, { at: [12, 31], label: 'The quay' });
  await setDate(ada, us, { at: [1, 1, 2028], label: 'First trip' });

  // every three hours through a leap year and the year after it
  await db.query(
    `select private.sweep_dates(t) from generate_series('2028-01-01 00:10+00'::timestamptz, '2029-12-31 18:10+00', '3 hours') t`,
  );
  const lines = async (by: Person) =>
    (await by.ask<{ body: string }>(`select body from messages where kind = 'system' order by created_at`)).map(
      ({ body }) => body,
    );
  // The wedding is set for 2029, so June 2028 passes in silence. 'First trip' has no years to
  // count in 2028 and one in 2029. The day of 29 February 2020 gives 8 years on 29 February 2028
  // and 9 on 28 February 2029. A day without a year never counts years.
  const expected = [
    'First trip is today.',
    'Together for 8 years today.',
    'The quay is today.',
    'First trip: 1 year ago today.',
    'Together for 9 years today.',
    'Today is your wedding day.',
    'The quay is today.',
  ];
  expect([await lines(ada), await lines(noor)]).toEqual([expected, expected]);
  // Seven days for two people make 14, although several sweeps fall on each of those days.
  expect(
    (await db.query(`select from private.push_outbox where user_id = any ($1)`, [[ada.id, noor.id]])).rows,
  ).toHaveLength(14);
});

// A day begins at 09:00 on the person's clock and is over when the date changes there. Lagos is
// one hour ahead of UTC, so 08:00Z is 09:00; Auckland is thirteen ahead in February, so 20:00Z on
// the 28th is 09:00 on the 29th. The 28th stands in for the 29th in 2029, but not in the leap year
// 2028.
it.each([
  ['2028-02-29T07:59Z', 'Africa/Lagos', false],
  ['2028-02-29T08:00Z', 'Africa/Lagos', true],
  ['2028-02-28T19:59Z', 'Pacific/Auckland', false],
  ['2028-02-28T20:00Z', 'Pacific/Auckland', true],
  ['2028-02-29T11:00Z', 'Pacific/Auckland', false], // the next day there
  ['2029-02-28T08:00Z', 'Africa/Lagos', true],
  ['2028-02-28T12:00Z', 'Africa/Lagos', false],
  ['2028-02-29T09:00Z', 'Nowhere/Land', true], // by UTC
])('at %s a day of 29 February has begun in %s: %s', async (at, tz, begun) => {
  const { ada, us } = await couple();
  await ada.ask('insert into notification_prefs (user_id, tz) values ($1, $2)', [ada.id, tz]);
  await setDate(ada, us, { at: [2, 29] });
  // The sweep takes a time and no room, so couples left by earlier cases may be marked as well.
  // Counting through Ada keeps their messages out.
  await db.query('select private.sweep_dates($1)', [at]);
  expect(await ada.ask(`select from messages where body = 'Trip is today.'`)).toHaveLength(begun ? 1 : 0);
});

it('takes everything with the room when one of the two leaves', async () => {
  const { ada, noor, us } = await couple();
  const path = `${us.id}/${ada.id}/memory-m8k2.jpg`;
  await db.query(`insert into storage.objects (bucket_id, name, owner_id) values ('media', $1, $2)`, [path, ada.id]);
  await answers(ada, us, 'daily:2027-01-02', { text: 'Boat' });
  await ada.ask(
    `insert into couple_memories (constellation_id, author, kind, title, media_path, happened_on)
     values ($1, $2, 'photo', 'Quay', $3, '2026-01-02')`,
    [us.id, ada.id, path],
  );
  await ada.ask(`insert into couple_plans (constellation_id, added_by, kind, title) values ($1, $2, 'eat', 'Jollof')`, [
    us.id,
    ada.id,
  ]);
  await ada.ask(`insert into couple_settings (constellation_id, accent, updated_by) values ($1, 'teal', $2)`, [
    us.id,
    ada.id,
  ]);
  await ada.ask(`select set_relationship_status($1, 'dating')`, [us.id]);
  await setDate(ada, us, { at: [1, 1] });
  // Emptied so that what is found on Ada's topic below can only come from Noor's leaving.
  await db.query(`delete from realtime.messages`);

  await noor.ask('select leave_constellation($1)', [us.id]);
  // The names come from the catalogue, so a new couple_ table is covered without a change here,
  // provided it has a constellation_id. The backslash makes LIKE take the underscore literally,
  // and the minimum count keeps the loop from passing over an empty list.
  const { rows: tables } = await db.query<{ name: string }>(
    `select tablename as name from pg_tables where schemaname = 'public' and tablename like 'couple\\_%' order by 1`,
  );
  expect(tables.length).toBeGreaterThan(5);
  for (const { name } of tables) {
    expect([name, (await db.query(`select from ${name} where constellation_id = $1`, [us.id])).rows]).toEqual([
      name,
      [],
    ]);
  }
  expect(await noor.ask('select from storage.objects')).toEqual([]);
  expect((await db.query('select path from dead_files() where path = $1', [path])).rows).toEqual([{ path }]);
  const heard = await db.query('select from realtime.messages where topic = $1', [`rooms@${ada.id}`]);
  expect(heard.rows.length).toBeGreaterThan(0);
  // Ada did not leave, yet the room has ended for her too.
  await expect(setDate(ada, us, { at: [1, 1] })).rejects.toMatchObject({ code: '42501' });
});
