import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const state = async (of: Person, { id }: TestRoom) =>
  (await of.ask('select * from watch_control_state($1)', [id]))[0] ?? null;
const setMode = (by: Person, { id }: TestRoom, mode: string) => by.ask('select set_watch_control($1, $2)', [id, mode]);
const choose = async (by: Person, { id }: TestRoom, ...whom: Person[]) =>
  (await by.ask('select set_watch_chosen($1, $2) as kept', [id, whom.map((person) => person.id)]))[0]?.kept;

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
  await expect(setMode(ann, circle, 'nobody')).rejects.toMatchObject({ code: '23514' });
  expect(await choose(ann, circle, dora, ann, ben, dora)).toEqual([dora.id, ben.id]);
  expect(await state(cleo, circle)).toMatchObject({ chosen: [dora.id, ben.id] });
  await dora.ask('select leave_constellation($1)', [circle.id]);
  expect(await state(ann, circle)).toMatchObject({ mode: 'everyone', chosen: [ben.id] });
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, dora.id]);
  expect(await state(ann, circle)).toMatchObject({ chosen: [ben.id] }); // nobody has chosen her again
  await dora.ask('select leave_constellation($1)', [circle.id]);

  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2), ($1, $3)', [ann.id, ben.id, cleo.id]);
  expect(await refusalOf(choose(ann, circle, ben, cleo))).toBe('blocked');
  expect(await refusalOf(choose(ann, circle, ben, stranger))).toBe('not_a_member');
  expect(await choose(ann, circle, dora, ben)).toEqual([ben.id]); // as on a phone that hasn't heard of it
});
