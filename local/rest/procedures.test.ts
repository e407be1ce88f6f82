/*
 * Calls the procedures of the test schema through the client as ADA, over one host that the tests
 * share. Tables of cases pair a call with the value that has to come back, or with the status and
 * error of its refusal. Together they cover the matching of arguments by name, the shapes of
 * results and the way from an SQL error to an HTTP status.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { hostRest, type Host } from './kit';
import { ADA } from './testSchema';

let host: Host;
beforeAll(async () => void (host = await hostRest()));
afterAll(() => host.close());

/**
 * Has microseconds, which a JavaScript `Date` can't hold, so the value only matches if it arrives
 * as text.
 */
const TIME = '2026-01-02T03:04:05.123456+00:00';
const kitchen = { id: 1, name: 'Kitchen', mood: 'loud', owner: ADA, seats: 4 };

it.each<[string, string, object | undefined, unknown]>([
  ['nothing', 'do_nothing', undefined, null],
  ['a value, a left out argument having its default', 'add', { a: 1 }, 11],
  ['values', 'words', { p_text: 'one two' }, ['one', 'two']],
  [
    'JSON made of every kind of argument',
    'echo',
    { p_data: { a: [null, 'ü'] }, p_list: [1, 2], p_mood: 'loud' },
    { data: { a: [null, 'ü'] }, list: [1, 2], mood: 'loud' },
  ],
  ['a row', 'room', { p_id: 1 }, kitchen],
  ['rows of columns of its own', 'counted', { p_most: 1 }, [{ n: 1, half: 0.5, at: TIME }]],
  ['no rows', 'counted', { p_most: 0 }, []],
])('answers %s', async (_what, name, given, expected) => {
  const { data, error } = await host.ada.rpc(name, given);
  expect(error).toBeNull();
  expect(data).toEqual(expected);
});

it('selects from the rows of a procedure like from those of a table', async () => {
  // The conditions apply to the rows that the procedure returns, and the limit counts after
  // filtering and sorting.
  const found = host.ada.rpc('find_rooms').select('name').neq('id', 3).order('name').limit(1);
  expect((await found).data).toEqual([{ name: 'Attic' }]);
});

it('tells a procedure who calls', async () => {
  expect((await host.ada.rpc('whoami')).data).toEqual({ id: ADA, role: 'authenticated' });
});

// `add` can do without `b` but not without `a`, so `{ b: 1 }` finds no procedure. A code such as
// PT429 carries its status in the last three digits, while P0001 becomes a plain 400.
it.each<[string, string, object, number, object]>([
  [
    'an argument too many',
    'add',
    { a: 1, c: 2 },
    404,
    { code: 'PGRST202', hint: 'Perhaps you meant to call the function lab.add(a, b)' },
  ],
  ['a name that is not there', 'ad', { a: 1 }, 404, { code: 'PGRST202' }],
  ['an argument too few', 'add', { b: 1 }, 404, { code: 'PGRST202' }],
  ['two procedures that would fit', 'twice', { a: 1 }, 300, { code: 'PGRST203' }],
  ['an argument of the wrong type', 'add', { a: 'x' }, 400, { code: '22P02' }],
  ['a missing right', 'enter', { p_room: 3 }, 403, { code: '42501' }],
  ['a change by a procedure that promised none', 'sneak', { p_room: 3 }, 405, { code: '25006' }],
  [
    'what the procedure refuses',
    'refuse',
    { p_code: 'P0001' },
    400,
    { code: 'P0001', message: 'too_late', details: 'by a day', hint: 'come earlier' },
  ],
  [
    'with the status that the procedure chooses',
    'refuse',
    { p_code: 'PT429' },
    429,
    { code: 'PT429', message: 'too_late' },
  ],
])('refuses %s', async (_what, name, given, status, error) => {
  // Compares only the fields that a case lists, so a case with just a code leaves the message
  // open.
  expect(await host.ada.rpc(name, given)).toMatchObject({ status, error });
});
