/*
 * Checks the rules for watching together, all in one database: who may control a room's film, what
 * a stored session may contain, how each member's progress is kept, and which signals are passed
 * on. Control rests on a mode and a list of chosen members, which are set through setMode and
 * choose and read back by state. Sessions and history are written through save, on which both
 * watch and keep build. Each test makes people and rooms of its own, so nothing carries over
 * between them.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const state = async (of: Person, { id }: TestRoom) =>
  (await of.ask('select * from watch_control_state($1)', [id]))[0] ?? null;
const setMode = (by: Person, { id }: TestRoom, mode: string) => by.ask('select set_watch_control($1, $2)', [id, mode]);
/**
 * Gives back the list as the server kept it, which may be shorter than the one sent.
 */
const choose = async (by: Person, { id }: TestRoom, ...whom: Person[]) =>
  (await by.ask('select set_watch_chosen($1, $2) as kept', [id, whom.map((person) => person.id)]))[0]?.kept;

// The three answers belong to Ann, who is the admin, Ben, who is chosen, and Cleo, who is neither.
it.each([
  ['everyone', [true, true, true]],
  ['admins', [true, false, false]],
  ['chosen', [true, true, false]],
])('lets admins, the chosen and the others control a circle in the mode "%s": %j', async (mode, may) => {
  const everybody = await people(db, 'Ann', 'Ben', 'Cleo');
  const [ann, ben] = everybody;
  const circle = await room(db, 'friends', everybody);
  await choose(ann, circle, ben);
  await setMode(ann, circle, mode);
  expect(await Promise.all(everybody.map((person) => state(person, circle)))).toEqual(
    may.map((can_control, n) => ({ mode, chosen: [ben.id], can_control, can_manage: n === 0, applies: true })),
  );
});

it('leaves a room for two to both, and tells others nothing', async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  for (const kind of ['couple', 'direct'] as const) {
    const pair = await room(db, kind, [ann, ben]);
    const open = { mode: 'everyone', chosen: [], can_control: true, can_manage: false, applies: false };
    expect(await state(ben, pair)).toEqual(open);
    // In a room for two even the first person is refused as no admin, so these calls can't change
    // the open state above.
    expect(await refusalOf(setMode(ann, pair, 'admins'))).toBe('not_an_admin');
    expect(await refusalOf(choose(ann, pair, ben))).toBe('not_an_admin');
    expect(await refusalOf(state(stranger, pair))).toBe('not_a_member');
  }
});

it('keeps the list that an admin chose, in order, without admins and who has left', async () => {
  const [ann, ben, cleo, dora, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dora', 'Stray');
  const circle = await room(db, 'family', [ann, ben, cleo, dora]);
  expect(await refusalOf(choose(ben, circle, ben))).toBe('not_an_admin');
  expect(await refusalOf(setMode(ben, circle, 'everyone'))).toBe('not_an_admin');
  // An unknown mode fails on a check constraint, code 23514, and not with a named refusal. The
  // mode stays what it was, as a read further down shows.
  await expect(setMode(ann, circle, 'nobody')).rejects.toMatchObject({ code: '23514' });
  // Ann drops out as an admin and the second Dora as a duplicate, while the rest keep the order in
  // which they were given.
  expect(await choose(ann, circle, dora, ann, ben, dora)).toEqual([dora.id, ben.id]);
  expect(await state(cleo, circle)).toMatchObject({ chosen: [dora.id, ben.id] });
  await dora.ask('select leave_constellation($1)', [circle.id]);
  expect(await state(ann, circle)).toMatchObject({ mode: 'everyone', chosen: [ben.id] });
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, dora.id]);
  expect(await state(ann, circle)).toMatchObject({ chosen: [ben.id] }); // nobody has chosen her again
  await dora.ask('select leave_constellation($1)', [circle.id]);

  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2), ($1, $3)', [ann.id, ben.id, cleo.id]);
  // A block stands in the way of choosing somebody new, here Cleo. Ben, who was on the list
  // already, may stay on it, as the last line shows.
  expect(await refusalOf(choose(ann, circle, ben, cleo))).toBe('blocked');
  expect(await refusalOf(choose(ann, circle, ben, stranger))).toBe('not_a_member');
  // Dora was a member once and is dropped silently, whereas somebody who never was one is refused
  // above.
  expect(await choose(ann, circle, dora, ben)).toEqual([ben.id]); // as on a phone that hasn't heard of it
});

const film = { source: 'file', url: 'https://films.example/a.mp4' };
const session = { ...film, position_s: 12.3, paused: false };
type Row = Record<string, unknown>;

/** Writes a row as the API's upsert does. */
const save = (by: Person, table: string, key: string, row: Row) => {
  // Only the names of columns go into the text of the statement. The values travel as one JSON
  // parameter and take the types that the table gives its columns.
  const columns = Object.keys(row).join(', ');
  const sets = Object.keys(row).map((column) => `${column} = excluded.${column}`);
  return by.ask(
    `insert into ${table} (${columns}) select ${columns} from json_populate_record(null::${table}, $1)
     on conflict (${key}) do update set ${sets.join(', ')} returning *`,
    [JSON.stringify(row)],
  );
};
const watch = (by: Person, { id }: TestRoom, row: Row = session) =>
  save(by, 'watch_sessions', 'constellation_id', { constellation_id: id, ...row });
/**
 * Sends a date from 1999 and a null title, yet the server is expected to put its own time and to
 * keep a title it already has. A row with another address has to bring its own item_key as well.
 */
const keep = (by: Person, { id }: TestRoom, row: Row = {}, of = by) =>
  save(by, 'watch_history', 'constellation_id, user_id, item_key', {
    constellation_id: id,
    user_id: of.id,
    item_key: film.url,
    ...film,
    updated_at: '1999-01-01',
    position_s: 5,
    together: true,
    finished: false,
    title: null,
    ...row,
  });

it('lets those who control a room say what it watches, and the others read it', async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  await setMode(ann, circle, 'chosen');
  await choose(ann, circle, ben);
  const before = Date.now();
  for (const by of [ann, ben]) {
    const [row] = await watch(by, circle);
    expect(row).toMatchObject({ ...session, updated_by: by.id });
    expect(Date.parse(String(row?.updated_at))).toBeGreaterThan(before - 1_000);
  }
  expect(await refusalOf(watch(cleo, circle))).toBe('not_allowed_to_control');
  // A plain update isn't refused. It finds no row that she may change, and so touches nothing.
  expect(await cleo.ask('update watch_sessions set paused = true returning 1')).toEqual([]);
  expect(await cleo.ask('select position_s from watch_sessions')).toEqual([{ position_s: 12.3 }]);
  await expect(watch(stranger, circle)).rejects.toMatchObject({ code: '42501' });
  expect(await stranger.ask('select * from watch_sessions')).toEqual([]);
  const home = await room(db, 'family', [stranger, cleo]);
  await watch(stranger, home);
  // The stranger controls the session at home and tries to move it into the circle. Either the
  // policy stops this with 42501, or the session that the circle already has does so as a
  // duplicate key, 23505.
  await expect(stranger.ask('update watch_sessions set constellation_id = $1', [circle.id])).rejects.toMatchObject({
    code: expect.stringMatching(/42501|23505/),
  });
});

// Each case changes the valid session in the fields shown and must break a check constraint. Two
// of them lie just past a limit: 2,049 characters is one more than the address that the next test
// stores, and 604,801 is a week of 7 * 86,400 = 604,800 seconds plus one.
it.each<[string, Row]>([
  ['an address that runs something', { url: 'javascript:alert(1)' }],
  ['an open road', { url: 'http://films.example/a.mp4' }],
  ['an address that is too long', { url: 'https://'.padEnd(2_049, 'a') }],
  ['half a video id', { source: 'youtube', url: null, video_id: 'abc' }],
  ['a video with an address', { source: 'youtube', video_id: 'abc-DEF_123' }],
  ['nothing at all', { source: 'page', url: null }],
  ['another kind', { source: 'game' }],
  ['a place before the start', { position_s: -1 }],
  ['a place past a week', { position_s: 604_801 }],
  ['no number', { position_s: 'NaN' }],
])('keeps no film with %s', async (_, odd) => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'couple', [ann, ben]);
  await expect(watch(ann, pair, { ...session, ...odd })).rejects.toMatchObject({ code: '23514' });
});

it('keeps how far each got, for those who were there and for nobody after them', async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  const long = 'https://'.padEnd(2_048, 'a');
  await keep(ann, circle, { url: long, item_key: long });
  const [first] = await keep(ben, circle);
  expect(first).toMatchObject({ alone_at: null, together_at: first?.updated_at });
  await ben.ask(`update watch_history set title = 'Up', source_name = 'Films'`);
  // Watching alone sets alone_at to the new time and leaves together_at as it was. The null title
  // sent along doesn't wipe the one that is there.
  const [later] = await keep(ben, circle, { together: false });
  expect(later).toMatchObject({ title: 'Up', together_at: first?.together_at, alone_at: later?.updated_at });
  expect(later?.updated_at).not.toEqual(first?.updated_at);
  // Filling in a picture doesn't count as watching, so the times stay where they were.
  const [filled] = await ben.ask(`update watch_history set thumbnail_url = 'https://films.example/a.jpg' returning *`);
  expect(filled).toMatchObject({ updated_at: later?.updated_at, alone_at: later?.alone_at });

  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, cleo.id]);
  const seenBy = async (person: Person) =>
    (await person.ask('select user_id from watch_history')).map((row) => row.user_id);
  // Cleo came after these rows were written. Only when Ben saves again does she see his, and Ann's
  // stays hidden from her.
  expect([await seenBy(cleo), await seenBy(stranger)]).toEqual([[], []]);
  await keep(ben, circle);
  expect(await seenBy(cleo)).toEqual([ben.id]);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  expect([await seenBy(ann), await seenBy(ben)]).toEqual([[ann.id], [ben.id]]);

  await expect(keep(cleo, circle, {}, ben)).rejects.toMatchObject({ code: '42501' });
  await expect(keep(stranger, circle)).rejects.toMatchObject({ code: '42501' });
  expect(await cleo.ask('delete from watch_history returning 1')).toEqual([]);
  await ben.ask('select leave_constellation($1)', [circle.id]);
  // Leaving takes Ben's history out of Cleo's view and out of his own.
  expect([await seenBy(ben), await seenBy(cleo)]).toEqual([[], []]);
  expect(await ann.ask('delete from watch_history returning 1')).toHaveLength(1);
});

it('passes on what moves a film only from those who may', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  await setMode(ann, circle, 'admins');
  const send = (by: Person, payload: object) =>
    refusalOf(by.ask(`select relay_signal($1, 'watch', $2)`, [`watch:${circle.id}`, JSON.stringify(payload)]));
  // With the kind relay it is op that decides: offer and clock need control of the film, while
  // cant and answer are open to Ben as well.
  const moving = [
    ...['play', 'pause', 'seek', 'tick', 'load'].map((kind) => ({ kind })),
    ...['offer', 'clock'].map((op) => ({ kind: 'relay', op })),
  ];
  const free = [{ kind: 'here' }, { kind: 'react' }, { kind: 'relay', op: 'cant' }, { kind: 'relay', op: 'answer' }];
  for (const payload of moving) {
    expect(await send(ben, payload)).toBe('not_allowed_to_control');
    expect(await send(ann, payload)).toBeNull();
  }
  for (const payload of free) expect(await send(ben, payload)).toBeNull();
});
