/*
 * Sends requests to a REST host that is started once for all tests, and compares data, status,
 * count and error code with what is expected. Most go through the clients of two signed-in people,
 * Ada and Ben; plain `fetch` is used where the exact text of a request or answer matters. The
 * tests share one database and run in order, so rows that one of them leaves behind are there for
 * the next. The reading cases come first and rely on the initial rows, and the test that changes
 * the schema comes last.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { hostRest, type Host } from './kit';
import { ADA, BEN, CY, message } from './testSchema';

let host: Host;
let ada: Host['ada'];
let ben: Host['ben'];
beforeAll(async () => {
  host = await hostRest();
  ({ ada, ben } = host);
});
afterAll(() => host.close());

/**
 * What awaiting a query gives. The client's query builders are thenables and send nothing until
 * they are awaited.
 */
type Asked = PromiseLike<{ data: unknown; error: unknown; status: number; count: number | null }>;

const MESSAGES = 'id, body, created_at';
/** What the app asks for the page before a message. */
const before = (at: string, id: string) => `created_at.lt."${at}",and(created_at.eq."${at}",id.lt."${id}")`;

// Each query is wrapped in a function because this table is built while the file loads, before
// `beforeAll` has set `ada`. In the case of the page before a message, the expected row has
// exactly the time of the bound, so it is found through the equal time and the smaller id. A bound
// cut to milliseconds, .123 instead of .123456, would be neither later than that row nor equal to
// it, and the page would be empty.
it.each<[string, () => Asked, unknown]>([
  [
    'named and renamed columns',
    () => ada.from('people').select('who:name, likes, tags').eq('id', ADA),
    [{ who: 'Ada', likes: { food: { best: 'soup' }, list: [1, 2] }, tags: ['early', 'tea'] }],
  ],
  [
    'a row of another table, and only rows that have one',
    () => ada.from('rooms').select('id, owner:people!owner!inner(name)').order('id'),
    [
      { id: 1, owner: { name: 'Ada' } },
      { id: 2, owner: { name: 'Ben' } },
    ],
  ],
  [
    'rows of another table, nested, filtered, ordered and limited',
    () =>
      ada
        .from('rooms')
        .select('name, messages(body, from:people(name))')
        .neq('messages.body', 'first')
        .order('created_at', { referencedTable: 'messages', ascending: false })
        .limit(1, { referencedTable: 'messages' })
        .order('name', { ascending: false }),
    [
      { name: 'Kitchen', messages: [{ body: 'third', from: { name: 'Ben' } }] },
      { name: 'Cellar', messages: [] },
      { name: 'Attic', messages: [] }, // it has one, which Ada may not see
    ],
  ],
  [
    'rows beyond a table that joins two others',
    () => ada.from('people').select('name, rooms!memberships(name)').eq('id', BEN),
    [{ name: 'Ben', rooms: [{ name: 'Kitchen' }, { name: 'Attic' }] }],
  ],
  [
    'only rows whose embedded row passes its filter',
    () => ada.from('memberships').select('person_id, rooms!inner(name)').eq('rooms.mood', 'calm'),
    [{ person_id: BEN, rooms: { name: 'Attic' } }],
  ],
  [
    'the page before a message, to the microsecond',
    () =>
      ada
        .from('messages')
        .select(MESSAGES)
        .eq('room_id', 1)
        .or(before('2026-01-02T03:04:05.123456+00:00', message(2)))
        .order('created_at', { ascending: false })
        .order('id', { ascending: false }),
    [{ id: message(1), body: 'first', created_at: '2026-01-02T03:04:05.123456+00:00' }],
  ],
  [
    'quoted names in a list',
    () => ada.from('people').select('id').in('name', ['Cy, \\"the (third)\\"', 'Ben']).order('id'),
    [{ id: BEN }, { id: CY }],
  ],
  ['a filter on null', () => ada.from('rooms').select('id').is('seats', null), [{ id: 2 }]],
  [
    'nulls first',
    () => ada.from('rooms').select('seats').order('seats', { nullsFirst: true }).limit(2),
    [{ seats: null }, { seats: 2 }],
  ],
  ['nothing, as at most one row', () => ada.from('rooms').select().eq('id', 99).maybeSingle(), null],
  ['one row as an object', () => ada.from('rooms').select('name').eq('id', 3).single(), { name: 'Cellar' }],
])('reads %s', async (_what, ask, expected) => {
  const { data, error } = await ask();
  // Checked before the data: where null is the expected answer, only the error tells it from a
  // failed request.
  expect(error).toBeNull();
  expect(data).toEqual(expected);
});

// Parameter, raw filter, and how the expected names begin. In the nested `or`, Ada passes by name,
// Ben is dropped because the negated group matches him, and Cy passes because it does not. `in.()`
// is a valid filter that matches no row.
it.each<[string, string, string[]]>([
  ['tags', 'cs.{tea}', ['Ada']],
  ['tags', 'cd.{tea,early,late}', ['Ada', 'Ben', 'Cy']],
  ['tags', 'ov.{late,tea}', ['Ada', 'Ben']],
  ['likes', 'cs.{"list": [2]}', ['Ada']],
  ['name', 'like.*e*', ['Ben', 'Cy']],
  ['name', 'ilike.b*', ['Ben']],
  ['name', 'not.in.(Ada,Ben)', ['Cy']],
  ['name', 'in.()', []],
  ['or', '(name.eq.Ada, not.or(tags.cs.{late},name.in.(Ben,"x")))', ['Ada', 'Cy']],
  ['or', '(name.eq."Cy, \\"the (third)\\"",tags.ov.{early,late})', ['Ada', 'Ben', 'Cy']],
])('filters by %s=%s', async (name, value, expected) => {
  const url = new URL(`${host.url}/people?select=name&order=name`);
  // `append` encodes the braces, quotes and spaces, so the filter can be written in the table as
  // the server will read it.
  url.searchParams.append(name, value);
  const response = await fetch(url, { headers: host.headersOf(ADA) });
  const rows = (await response.json()) as { name: string }[];
  // The beginnings are compared in order, which is why the address asks for `order=name`.
  expect(rows).toEqual(expected.map((start) => ({ name: expect.stringMatching(new RegExp(`^${start}`)) as string })));
});

it('counts, and tells how much of the whole a page is', async () => {
  // The range 1 to 1 means one row after skipping one: room 2 out of 3. Since the page is less
  // than the whole, the status is 206 and not 200.
  const page = await ada.from('rooms').select('id', { count: 'exact' }).order('id').range(1, 1);
  expect(page).toMatchObject({ status: 206, count: 3, data: [{ id: 2 }] });
  expect(await ada.from('messages').select('id', { count: 'exact', head: true })).toMatchObject({
    count: 3,
    data: null,
  });
  // An estimated count is answered with the exact number too, and a page that holds everything
  // gets 200.
  expect(await ada.from('rooms').select('id', { count: 'estimated' })).toMatchObject({ status: 200, count: 3 });
});

// Written and read as text on purpose. Parsing the JSON in JavaScript would round the 29 digits to
// the 17 or so that a double can hold, and the test would compare two rounded numbers.
it('keeps every digit of a number, both ways', async () => {
  const url = `${host.url}/messages?select=size`;
  const headers = { ...host.headersOf(ADA), Prefer: 'return=representation' };
  const body = `{"room_id": 1, "sender": "${ADA}", "size": 98765432109876543210.123456789}`;
  const answer = await fetch(url, { method: 'POST', headers, body });
  expect(await answer.text()).toBe('[{"size":98765432109876543210.123456789}]');
});

it('shows and changes only what the policies allow', async () => {
  // The bound keeps to the messages with low ids. The test before this one added another, whose id
  // it left to the database.
  const ids = async (api: typeof ada) =>
    (await api.from('messages').select('id').lt('id', message(9)).order('id')).data;
  expect(await ids(ada)).toEqual([1, 2, 3].map((n) => ({ id: message(n) })));
  expect(await ids(ben)).toEqual([1, 2, 3, 4].map((n) => ({ id: message(n) })));
  // A row that a policy protects from a change counts as not found: the update succeeds with an
  // empty list. An insert has no row to pass over, so the forged sender below is an error instead.
  expect(await ada.from('messages').update({ body: 'mine now' }).eq('id', message(2)).select('id')).toMatchObject({
    status: 200,
    data: [],
  });
  expect(await ada.from('messages').delete().eq('id', message(2)).select('id')).toMatchObject({ data: [] });
  const forged = { id: message(9), room_id: 1, sender: BEN, body: 'not Ben' };
  expect(await ada.from('messages').insert(forged)).toMatchObject({ status: 403, error: { code: '42501' } });
});

it('writes rows and reads them back', async () => {
  // The second room leaves out `seats`. The client names the columns of all rows together, so the
  // missing value is written as null. `mood` is in neither room, so the column's own default fills
  // it in both.
  const rooms = [{ name: 'Hall', seats: 3 }, { name: 'Shed' }];
  const made = await ada.from('rooms').insert(rooms, { count: 'exact' }).select('name, mood, seats');
  expect(made).toMatchObject({ status: 201, count: 2 });
  expect(made.data).toEqual([
    { name: 'Hall', mood: 'calm', seats: 3 },
    { name: 'Shed', mood: 'calm', seats: null },
  ]);
  expect(await ada.from('rooms').insert({ name: 'Porch' })).toMatchObject({ status: 201, data: null, error: null });
  // The filter is on the old name, which the update itself replaces. The row must come back all
  // the same, and with no owner its embedded person is null. Nothing is sent before the `await`
  // below.
  const named = ada
    .from('rooms')
    .update({ name: 'Barn', mood: 'loud' })
    .eq('name', 'Shed')
    .select('name, people!owner(name)');
  expect(await named.single()).toMatchObject({ data: { name: 'Barn', people: null } });
  // Takes away Hall, Barn and Porch, the three rooms made above. Later tests count on finding 3
  // rooms.
  expect(await ada.from('rooms').delete().gte('id', 10).select('name')).toMatchObject({
    status: 200,
    data: { length: 3 },
  });
  // Nothing is left to match, which is no error. Without `select` the answer has no body, hence
  // 204.
  expect(await ada.from('rooms').delete().gte('id', 10)).toMatchObject({ status: 204, data: null, error: null });
});

it('upserts by the key, by named columns, or leaves what is there', async () => {
  const beacon = (glow: string) => ({ person_id: ADA, glow });
  expect(await ada.from('beacons').upsert(beacon('warm')).select()).toMatchObject({
    data: [{ glow: 'warm', seen: 1 }],
  });
  // Sets a value that differs from the 1 a new row gets. That the next upsert still finds 7 shows
  // that it updates the columns it was sent and does not replace the row.
  await ada.from('beacons').update({ seen: 7 }).eq('person_id', ADA);
  const again = await ada
    .from('beacons')
    .upsert([beacon('low')], { onConflict: 'person_id' })
    .select('glow, seen');
  expect(again.data).toEqual([{ glow: 'low', seen: 7 }]);
  // With duplicates ignored the existing row is neither changed nor returned, so the list is empty
  // and not the old row.
  const kept = ada.from('beacons').upsert(beacon('none'), { ignoreDuplicates: true }).select();
  expect((await kept).data).toEqual([]);
  expect(await ada.from('beacons').upsert({ person_id: BEN })).toMatchObject({ status: 403, error: { code: '42501' } });
});

it('changes nothing when the caller wanted one row and there are more', async () => {
  // Ben has three messages, and that there are too many is known only once the update has returned
  // them.
  const both = ben.from('messages').update({ body: 'lost' }).eq('sender', BEN).select('id').single();
  expect(await both).toMatchObject({ status: 406, error: { code: 'PGRST116', details: 'The result contains 3 rows' } });
  // The old text shows that the update was undone, not merely answered with an error.
  expect((await ben.from('messages').select('body').eq('id', message(4))).data).toEqual([{ body: 'alone' }]);
});

// Codes that begin with PGRST belong to the REST interface; the five-character ones are Postgres
// error codes. One of these, 21000 for a delete without a condition, is raised by `changeSql`
// before any SQL exists. In the case about defaults the client names the columns `name` and
// `mood`, the second row has no `mood`, and because defaults are wanted the rows must be alike.
it.each<[string, () => Asked, number, string]>([
  ['a column that is not there', () => ada.from('rooms').select('id, colour'), 400, '42703'],
  ['an embedded column that is not there', () => ada.from('memberships').select('rooms(colour)'), 400, '42703'],
  ['a written column that is not there', () => ada.from('rooms').insert({ colour: 'red' }), 400, 'PGRST204'],
  ['a table that is not there', () => ada.from('doors').select(), 404, 'PGRST205'],
  ['a schema that is not shown', () => host.elsewhere.from('users').select(), 406, 'PGRST106'],
  ['no road between two tables', () => ada.from('rooms').select('vault(*)'), 400, 'PGRST200'],
  ['several roads', () => ada.from('rooms').select('people(*)'), 300, 'PGRST201'],
  ['a filter on what is not embedded', () => ada.from('rooms').select().eq('people.name', 'Ada'), 400, 'PGRST108'],
  ['a filter that makes no sense', () => ada.from('rooms').select().filter('id', 'is about', 1), 400, 'PGRST100'],
  ['a value of the wrong type', () => ada.from('rooms').select().eq('id', 'one'), 400, '22P02'],
  ['a table without a right', () => ada.from('vault').select(), 403, '42501'],
  ['a column without a right', () => ada.from('messages').select('hidden'), 403, '42501'],
  ['any table, for a stranger', () => host.stranger.from('people').select(), 401, '42501'],
  ['a second row with the same key', () => ada.from('rooms').insert({ id: 1, name: 'Again' }), 409, '23505'],
  ['a key that leads nowhere', () => ada.from('rooms').insert({ name: 'Lost', owner: message(1) }), 409, '23503'],
  ['what a check refuses', () => ada.from('rooms').insert({ name: 'Full', seats: 0 }), 400, '23514'],
  ['a delete of everything', () => ada.from('rooms').delete(), 400, '21000'],
  [
    'defaults for what only some rows leave out',
    () => ada.from('rooms').insert([{ name: 'A', mood: 'loud' }, { name: 'B' }], { defaultToNull: false }),
    400,
    'PGRST102',
  ],
  [
    'a limit to what may change',
    () => ada.from('rooms').delete().gt('id', 0).setHeader('Prefer', 'handling=strict'),
    400,
    'PGRST122',
  ],
  ['an answer that is no JSON', () => ada.from('rooms').select().csv(), 406, 'PGRST107'],
  ['no row where one has to be', () => ada.from('rooms').select().eq('id', 99).single(), 406, 'PGRST116'],
])('refuses %s', async (_what, ask, status, code) => {
  // The code is compared exactly, the message only has to be text, so its wording may change.
  expect(await ask()).toMatchObject({ status, error: { code, message: expect.any(String) as string } });
});

it('says whose token it does not trust, and why', async () => {
  const ask = async (token: string) => {
    const headers = { ...host.headersOf(ADA), Authorization: `Bearer ${token}` };
    const response = await fetch(`${host.url}/rooms`, { headers });
    return [response.status, ((await response.json()) as { code: string }).code];
  };
  // Both are answered with 401, so the code alone tells the reasons apart. The appended letter
  // spoils the end of an otherwise good token.
  expect(await ask(host.tokenOf(ADA, -1))).toEqual([401, 'PGRST303']);
  expect(await ask(`${host.tokenOf(ADA)}x`)).toEqual([401, 'PGRST301']);
});

it('answers at most the rows that the settings allow', async () => {
  // The limit holds for the outer rows and for embedded ones: of 3 rooms 2 come back, and the
  // first shows 2 of its messages though Ada can see more. The requested 100 does not lift it, and
  // the count still tells 3.
  host.settings.api.maxRows = 2;
  const { data, count } = await ada.from('rooms').select('id, messages(id)', { count: 'exact' }).order('id').limit(100);
  // Raised again before the assertions, so that a failing one does not leave the limit at 2 for
  // the tests that follow.
  host.settings.api.maxRows = 5000;
  expect(data?.map((room) => (room.messages as unknown[]).length)).toEqual([2, 0]);
  expect(count).toBe(3);
});

it('knows a changed schema by itself', async () => {
  const { db } = host;
  // Has to come after the refusals, which use `doors` as a table that is not there. Without the
  // grant the answer would be a missing right and not an empty list.
  await db.exec('create table lab.doors (id int primary key); grant select, insert on lab.doors to authenticated');
  // The change is noticed some time after it was made, so the request is repeated until the answer
  // fits.
  await expect.poll(() => ada.from('doors').select()).toMatchObject({ data: [] });
  await db.exec('alter table lab.doors add colour text');
  const red = { id: 1, colour: 'red' };
  // Repeating an insert works here because a try that comes too early is refused for the unknown
  // column and writes nothing. The first one that succeeds ends the polling, before the same key
  // could clash.
  await expect.poll(() => ada.from('doors').insert(red).select()).toMatchObject({ data: [red] });
});
