/*
 * Checks which row changes reach which clients, and in what form, by writing to a real database
 * and listening with the client library. beforeAll builds and publishes the tables once; before
 * each test the clients hang up and the two published tables are emptied, while the members stay.
 * listen returns a list that goes on filling as changes come in, so tests wait with soon before
 * they compare it. Some tests change the publication or the replica identity, which the tests
 * after them share, so they have to put back what those need.
 */
import { randomUUID } from 'node:crypto';
import type { RealtimePostgresChangesPayload } from '@supabase/supabase-js';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { joined, soon, startRealtime, type RealtimeKit } from './kit';

type Row = Record<string, unknown>;
type Heard = RealtimePostgresChangesPayload<Row>;
type Wish = { table: string; event?: string; filter?: string };

let kit: RealtimeKit;
const [ana, ben, stranger] = [randomUUID(), randomUUID(), randomUUID()];

beforeAll(async () => {
  // Ana is in rooms 1 and 2, Ben in room 1, the stranger in none. `secret` is left out of the
  // grant, so it may show in no change. The sequence counts how often the policy runs:
  // `nextval('asked') > 0` is true each time and just leaves a trace. `scores` has no row level
  // security, so whoever is signed in may read it whole.
  kit = await startRealtime(`
    create table members (room int, person uuid, primary key (room, person));
    create table letters (
      id bigint primary key, room int not null, body text, secret text, at timestamptz default '2024-02-03 04:05:06.789012+00',
      tags text[] default '{a,"b c"}', extra jsonb default '{"n": 1.5}', read boolean default false
    );
    create sequence asked;
    create function may_read(r int) returns boolean language sql security definer as $$
      select nextval('asked') > 0 and exists (select from members where room = r and person = auth.uid()) $$;
    alter table letters enable row level security;
    alter table letters replica identity full;
    create policy read on letters for select to authenticated using (may_read(room));
    grant select (id, room, body, at, tags, extra, read) on letters to authenticated;
    create table scores (id uuid primary key default gen_random_uuid(), who text, points int, at timestamptz);
    alter table scores replica identity full;
    grant select on scores to authenticated;
    insert into members values (1, '${ana}'), (1, '${ben}'), (2, '${ana}');
    alter publication supabase_realtime add table letters, scores;
  `);
});
afterAll(() => kit.close());
beforeEach(async () => {
  await kit.hangUp();
  await kit.db.exec('truncate letters, scores');
});

async function listen(person: string, ...wishes: Wish[]) {
  const heard: Heard[] = [];
  const phone = await kit.phone(kit.tokenFor(person));
  const channel = phone.channel(`feed:${randomUUID()}`);
  for (const wish of wishes) {
    // The wish is spread last, so that its own event, when it has one, replaces the `*`.
    const filter = { event: '*', schema: 'public', ...wish } as { event: '*'; schema: string };
    channel.on<Row>('postgres_changes', filter, (change) => heard.push(change));
  }
  await joined(channel);
  return heard;
}

/**
 * A DELETE has nothing in `new`, and so gives undefined here.
 */
const idsOf = (heard: Heard[]) => heard.map((change) => ('id' in change.new ? change.new.id : undefined));

it('tells a row to those who may read it, as a hosted project writes it', async () => {
  const forAna = await listen(ana, { table: 'letters' });
  const forBen = await listen(ben, { table: 'letters' });
  const forStranger = await listen(stranger, { table: 'letters' });
  // Letter 1 lies in room 1, for Ana and Ben; letter 2 in room 2, for Ana alone: hence 2 and 1.
  await kit.db.query(`insert into letters (id, room, body, secret) values (1, 1, 'hi', 'x')`);
  await kit.db.query(`insert into letters (id, room, body) values (2, 2, 'only ana')`);
  await soon(() => expect([forAna.length, forBen.length]).toEqual([2, 1]));
  // Moves letter 1 out of Ben's sight. Ana hears of it as her third change; Ben isn't told, not
  // even that the letter is gone for him.
  await kit.db.query(`update letters set room = 2 where id = 1`);
  await soon(() => expect(forAna).toHaveLength(3));
  // Compares the whole row: `secret` is missing although it was written, the time keeps its
  // microseconds, and arrays and JSON arrive as values instead of text.
  expect(forAna[0]).toEqual({
    schema: 'public',
    table: 'letters',
    eventType: 'INSERT',
    commit_timestamp: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/),
    new: {
      id: 1,
      room: 1,
      body: 'hi',
      at: '2024-02-03T04:05:06.789012+00:00',
      tags: ['a', 'b c'],
      extra: { n: 1.5 },
      read: false,
    },
    old: {},
    errors: null,
  });
  expect(idsOf(forBen)).toEqual([1]);
  expect(forStranger).toEqual([]);
});

it('asks the policies once a person, however many channels listen', async () => {
  const phone = await kit.phone(kit.tokenFor(ana));
  const heard: unknown[] = [];
  for (let n = 0; n < 5; n++) {
    const wish = { event: 'INSERT', schema: 'public', table: 'letters' } as const;
    await joined(phone.channel(`many:${n}`).on('postgres_changes', wish, (change) => heard.push(change)));
  }
  // Joining may have asked the policy too, so the count is set anew. The next call gives 1001;
  // asking once for each of the five channels would end at 1005.
  await kit.db.exec(`select setval('asked', 1000)`);
  await kit.db.query(`insert into letters (id, room) values (1, 1)`);
  await soon(() => expect(heard).toHaveLength(5));
  expect((await kit.db.query(`select last_value::int as asked from asked`)).rows).toEqual([{ asked: 1001 }]);
});

it('tells what was committed, in order, and nothing that was rolled back', async () => {
  const heard = await listen(ana, { table: 'letters', event: 'INSERT' });
  const long = 'ж'.repeat(20_000);
  await expect(
    kit.db.transaction(async (tx) => {
      await tx.query(`insert into letters (id, room) values (1, 1)`);
      throw new Error('never mind');
    }),
  ).rejects.toThrow('never mind');
  // One long row and the 898 rows from 3 to 900 make 899 changes, with the ids 2 to 900. Id 1 was
  // rolled back and must be missing. The wait inside the transaction gives changes told too early
  // the time to show.
  await kit.db.transaction(async (tx) => {
    await tx.query(`insert into letters (id, room, body) values (2, 1, $1)`, [long]);
    await tx.query(`insert into letters (id, room) select n, 1 from generate_series(3, 900) n`);
    await new Promise((resolve) => setTimeout(resolve, 50));
    expect(heard).toEqual([]);
  });
  await soon(() => expect(heard).toHaveLength(899));
  expect(idsOf(heard)).toEqual(Array.from({ length: 899 }, (_, n) => n + 2));
  expect(heard[0]?.new).toMatchObject({ body: long });
});

it('tells the old row as far as the replica identity and the policies allow', async () => {
  const letters = await listen(ana, { table: 'letters' });
  const scores = await listen(ana, { table: 'scores' });
  await kit.db.exec(
    `insert into letters (id, room, body) values (1, 1, 'a'); insert into scores (who, points) values ('ana', 1)`,
  );
  await soon(() => expect(letters).toHaveLength(1));
  // The points go 1, 2, 1, 2, so the old values are 1, 2, 1, and 2 for the delete. The first and
  // the third update look alike, and both must be told.
  await kit.db.exec(`
    update letters set body = 'b'; update scores set points = 2; update scores set points = 1; update scores set points = 2`);
  await soon(() => expect(letters).toHaveLength(2));
  await kit.db.exec('delete from letters; delete from scores');
  await soon(() => expect([letters.length, scores.length]).toEqual([3, 5]));
  // Both tables keep the full old row, but once a letter is deleted its policy can't be asked any
  // more, so just the primary key is told. `scores` has no policies and tells the deleted row with
  // its points.
  expect(letters.slice(1).map(({ eventType, old }) => [eventType, old])).toEqual([
    [
      'UPDATE',
      { id: 1, room: 1, body: 'a', at: expect.any(String), tags: ['a', 'b c'], extra: { n: 1.5 }, read: false },
    ],
    ['DELETE', { id: 1 }],
  ]);
  expect(scores.slice(1).map(({ eventType, old }) => [eventType, (old as Row).points])).toEqual([
    ['UPDATE', 1],
    ['UPDATE', 2],
    ['UPDATE', 1],
    ['DELETE', 2],
  ]);
});

it('leaves out of an update what is long and stayed the same, unless the identity keeps it', async () => {
  await kit.db.exec('alter table letters replica identity default');
  const heard = await listen(ana, { table: 'letters', event: 'UPDATE' });
  const long = 'x'.repeat(5_000);
  await kit.db.query('insert into letters (id, room, body) values (1, 1, $1)', [long]);
  // The first update leaves the long body as it was, so `body` is missing from the new row; the
  // second changes it, so it is there. With the default identity the old row holds just its key,
  // hence 1.
  await kit.db.exec(`update letters set read = true; update letters set body = body || '!'`);
  await soon(() => expect(heard).toHaveLength(2));
  // With the full identity the unchanged body is told again, and the old row has the 7 columns
  // that may be read, without `secret`.
  await kit.db.exec('alter table letters replica identity full; update letters set read = false');
  await soon(() => expect(heard).toHaveLength(3));
  expect(heard.map(({ new: row, old }) => [(row as Row).body, Object.keys(old).length])).toEqual([
    [undefined, 1],
    [`${long}!`, 1],
    [`${long}!`, 7],
  ]);
});

it('tells only the kinds of changes that are published', async () => {
  await kit.db.exec(`alter publication supabase_realtime set (publish = 'insert, update')`);
  const heard = await listen(ana, { table: 'scores' });
  // The delete stands between two inserts, so had it been told, it would have come before the
  // second one.
  await kit.db.exec(
    `insert into scores (who) values ('ana'); delete from scores; insert into scores (who) values ('ben')`,
  );
  await soon(() => expect(heard.map(({ eventType }) => eventType)).toEqual(['INSERT', 'INSERT']));
  // Put back because the filter tests wait for a DELETE.
  await kit.db.exec(`alter publication supabase_realtime set (publish = 'insert, update, delete')`);
});

// Quotes keep a comma inside a value: `"b,c"` is one name. Points compare as numbers, since as
// text 10 would come before 9. 12:00 at +02 is 10:00 UTC, so `lt` takes just the row at
// 09:59:59.9, and `gte` takes the one at 10:00 sharp and the one a microsecond later.
it.each([
  ['who=eq.ana', ['ana']],
  ['who=neq.ana', ['b,c', 'dora']],
  ['who=eq."b,c"', ['b,c']],
  ['who=in.(ana,"b,c")', ['ana', 'b,c']],
  ['points=gt.9', ['b,c', 'dora']],
  ['points=lte.10', ['ana', 'b,c']],
  ['at=lt.2024-01-01 12:00:00+02', ['ana']],
  ['at=gte.2024-01-01T10:00:00Z', ['b,c', 'dora']],
])('filters by %s', async (filter, expected) => {
  // The second wish hears deletes without a filter. Deleting `end` comes after the inserts, so
  // once it is heard, the list of inserts is complete.
  const heard = await listen(ana, { table: 'scores', filter }, { table: 'scores', event: 'DELETE' });
  await kit.db.exec(`
    insert into scores (who, points, at) values
      ('ana', 9, '2024-01-01T09:59:59.9Z'), ('b,c', 10, '2024-01-01T10:00:00Z'), ('dora', 100, '2024-01-01T10:00:00.000001Z'),
      (null, null, null), ('end', -1, 'infinity');
    delete from scores where who = 'end'`);
  await soon(() => expect(heard.at(-1)?.eventType).toBe('DELETE'));
  const names = heard.filter(({ eventType }) => eventType === 'INSERT').map((change) => (change.new as Row).who);
  // `end` fits some of the filters, for example `points=lte.10` with its -1, and is there just to
  // be deleted, so it is left out. The row of nulls stays in the comparison, because it must fit
  // no filter, not even `neq`.
  expect(names.filter((name) => name !== 'end')).toEqual(expected);
});

it('follows the publication, and tells who listens to what is not in it', async () => {
  const phone = await kit.phone(kit.tokenFor(ana));
  async function tryTo(wish: Wish) {
    // Settles with the first system message; a promise takes no second value, so later ones change
    // nothing.
    const told = new Promise<string>((resolve) => {
      const channel = phone.channel(`try:${randomUUID()}`).on('system', {}, ({ message }) => resolve(message));
      channel.on(
        'postgres_changes',
        { event: '*', schema: 'public', ...wish } as { event: '*'; schema: string },
        () => {},
      );
      channel.subscribe();
    });
    return told;
  }
  await kit.db.exec('create table late (id int primary key); grant select on late to authenticated');
  // Being granted isn't enough: the table also has to be in the publication. The filters after it
  // fail for other reasons: a column without a grant, a value that is no bigint, and two
  // conditions in one filter.
  expect(await tryTo({ table: 'late' })).toContain('Unable to subscribe to changes');
  expect(await tryTo({ table: 'letters', filter: 'secret=eq.x' })).toBe('invalid column for filter secret');
  expect(await tryTo({ table: 'letters', filter: 'id=eq.x' })).toContain('invalid input syntax');
  expect(await tryTo({ table: 'letters', filter: 'body=eq.a,room=eq.1' })).toContain('Error parsing `filter` params');
  await kit.db.exec('alter publication supabase_realtime add table late');
  expect(await tryTo({ table: 'late' })).toBe('Subscribed to PostgreSQL');
  const heard = await listen(stranger, { table: 'late' });
  await kit.db.exec('insert into late values (7)');
  await soon(() => expect(idsOf(heard)).toEqual([7]));
  await kit.db.exec('alter publication supabase_realtime drop table late');
  // A table that has left the publication must not keep a trigger behind.
  expect((await kit.db.query(`select from pg_trigger where tgrelid = 'late'::regclass`)).rows).toEqual([]);
});

it('has clients connect again when changes were lost, so that they read anew', async () => {
  const phone = await kit.phone(kit.tokenFor(ana));
  const statuses: string[] = [];
  const heard: Heard[] = [];
  const wish = { event: '*', schema: 'public', table: 'letters' } as const;
  const channel = phone.channel('feed').on<Row>('postgres_changes', wish, (change) => heard.push(change));
  await joined(channel, (status) => statuses.push(status));
  // Breaks the telling for `letters` on purpose by dropping a function whose name ends in the
  // table's oid. The oid is known just at run time, so the statement is put together with format.
  await kit.db.exec(
    `do $$ begin execute format('drop function realtime.readers_%s', 'letters'::regclass::oid); end $$`,
  );
  await kit.db.query('insert into letters (id, room) values (1, 1)');
  await soon(() => expect(statuses).toEqual(['SUBSCRIBED', 'CHANNEL_ERROR', 'SUBSCRIBED']));
  await kit.db.query('insert into letters (id, room) values (2, 1)');
  // Letter 1 was lost and isn't told later, which is why the client has to join again and read
  // anew. Letter 2 arrives, so the telling works again without the test mending anything.
  await soon(() => expect(idsOf(heard)).toEqual([2]));
});

it('tells thousands of changes at once to a client that reads them', async () => {
  const heard = await listen(ana, { table: 'letters' });
  const body = 'x'.repeat(3_000);
  // 8,000 rows of 3,000 characters make some 24 million characters for one client at once. A
  // client that goes on reading must get them all and not be dropped for being behind.
  await kit.db.query('insert into letters (id, room, body) select n, 1, $1 from generate_series(1, 8000) n', [body]);
  await soon(() => expect(heard).toHaveLength(8_000));
});
