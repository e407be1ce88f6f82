/*
 * Checks the life of rooms and the rights of the people in them: making, naming, entering,
 * leaving, blocking and deleting an account. What people do goes through `ask`, so grants and
 * row-level security apply to it, while `db.query` sets the scene or looks behind it. `refusalOf`
 * turns a failure into its text and a success into null, so many expectations compare with null.
 * Several tests start calls together on purpose, because the rules must also hold when two
 * requests meet.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room } from './kit';
import type { Person } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type Member = { member_id: string; display_name: string; role: string; is_admin: boolean; is_creator: boolean };
/**
 * Gives no rows, instead of an error, to whoever is not in the room.
 */
const membersOf = (who: Person, id: string) => who.ask<Member>('select * from constellation_members($1)', [id]);
/**
 * New members share place and glow here but neither activity nor battery. The first test below
 * counts on this choice.
 */
const create = (who: Person, name: string | null, kind = 'friends') =>
  who.ask<{ constellation_id: string; code: string }>(
    'select * from create_constellation($1, $2, true, true, false, false)',
    [name, kind],
  );
const leave = (who: Person, id: string) => who.ask('select leave_constellation($1)', [id]);
/**
 * Gives the name as it was stored, which can differ from the one sent by the spaces around it.
 */
const rename = (who: Person, id: string, name: string) =>
  who.ask('select rename_constellation($1, $2) as name', [id, name]).then(([row]) => row?.name);

/** The tables that still hold a room's rows. */
async function tablesWith(id: string): Promise<string[]> {
  // Finds the tables by their column in the catalog, so one that a later migration adds is covered
  // too. The names come out quoted where needed and can go straight into a statement.
  const { rows } = await db.query<{ name: string }>(`
    select a.attrelid::regclass::text as name from pg_attribute a join pg_class c on c.oid = a.attrelid
    where a.attname = 'constellation_id' and c.relkind = 'r' and c.relnamespace in ('public'::regnamespace, 'private'::regnamespace)`);
  const left = [];
  for (const { name } of rows) {
    const found = await db.query(`select from ${name} where constellation_id = $1 limit 1`, [id]);
    if (found.rows.length > 0) left.push(name);
  }
  return left;
}

describe('making and naming', () => {
  it('makes a circle with its host, the choices for newcomers and a code', async () => {
    const [ada] = await people(db, 'Ada');
    // Spaces and line breaks around a name are cut off; the check below sees only 'Evening'.
    const [made] = await create(ada, '  Evening \n', 'family');
    expect(made?.code).toMatch(/^[A-Z0-9]{6}$/);
    expect(await ada.ask('select name, kind from constellations')).toEqual([{ name: 'Evening', kind: 'family' }]);
    expect(await membersOf(ada, made?.constellation_id ?? '')).toMatchObject([
      { display_name: 'Ada', role: 'host', is_self: true, is_admin: true, is_creator: true, has_started: true },
    ]);
    // The first four follow the choices for newcomers. The exact place was no part of them and
    // stays off until its owner turns it on.
    expect(
      await ada.ask('select share_place, share_glow, share_activity, share_battery, share_exact from memberships'),
    ).toEqual([
      { share_place: true, share_glow: true, share_activity: false, share_battery: false, share_exact: false },
    ]);
    // A chat of two cannot be made in this way.
    expect(await refusalOf(create(ada, 'Evening', 'direct'))).toBe('not_allowed');
  });

  it('makes one room however often the same one is asked for, and hands it to nobody else', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    // The caller chooses the id, so a request can be repeated without making a second room.
    const id = randomUUID();
    const make = (who: Person, kind: string) =>
      who.ask<{ constellation_id: string; code: string }>(
        `select * from create_constellation('Evening', $1, true, true, true, true, $2)`,
        [kind, id],
      );
    // Both calls run at once. The later one must get the room of the first, code included, and not
    // fail on the id that is taken.
    const [first, second] = await Promise.all([make(ada, 'couple'), make(ada, 'couple')]);
    expect(first).toEqual([{ constellation_id: id, code: expect.any(String) }]);
    expect(second).toEqual(first);
    expect(await ada.ask('select id from constellations')).toEqual([{ id }]);
    expect(await refusalOf(make(ben, 'friends'))).toBe('not_allowed');
    // Ada was alone in the room, so it closes, but its id stays used up even for her.
    await leave(ada, id);
    expect(await refusalOf(make(ada, 'couple'))).toBe('not_allowed');
  });

  // Characters that cannot be seen count as nothing, and a line break inside a name is refused.
  // Length is counted in characters: the 40 moons take 80 units in a JavaScript string and still
  // pass once the spaces around them are cut.
  it.each<[string | null, string | null]>([
    [null, 'name_length'],
    [' \t\n', 'name_length'],
    ['\u200b \ufeff', 'name_length'],
    ['Even\ning', 'name_length'],
    ['👩‍👧 Zuhause', null],
    ['x'.repeat(41), 'name_length'],
    [` ${'🌙'.repeat(40)} `, null],
  ])('takes names of 1 to 40 characters: %j', async (name, refusal) => {
    const [ada] = await people(db, 'Ada');
    expect(await refusalOf(create(ada, name))).toBe(refusal);
  });

  it.each(['\u200b', 'Ada\nBen', ' Ada'])('takes no profile named %j', async (name) => {
    const [ada] = await people(db, 'Ada');
    // The person already has a profile. It has to go, or the insert would fail for that reason and
    // not for its name.
    await db.query('delete from profiles where id = $1', [ada.id]);
    const make = (as: string) => ada.ask('insert into profiles (id, display_name) values ($1, $2)', [ada.id, as]);
    // A name with a space in front is refused here and not trimmed as with rooms. 23514 is a
    // violated check constraint. The good name afterwards shows that nothing else was in the way.
    await expect(make(name)).rejects.toMatchObject({ code: '23514' });
    await make('Ada');
  });

  it('lets admins and both partners rename, and nobody a chat of two', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    const [circle, couple, chat] = [
      await room(db, 'friends', [ada, ben]),
      await room(db, 'couple', [ada, ben]),
      await room(db, 'direct', [ada, ben]),
    ];
    expect(await rename(ada, circle.id, ' Night ')).toBe('Night');
    // Ben did not make this room, yet in a couple either partner may rename it.
    expect(await rename(ben, couple.id, 'Us two')).toBe('Us two');
    expect(await refusalOf(rename(ben, circle.id, 'Mine'))).toBe('not_allowed');
    expect(await refusalOf(rename(ada, chat.id, 'Mine'))).toBe('not_allowed');
    expect(await refusalOf(rename(ada, circle.id, '  '))).toBe('name_length');
  });
});

describe('admins', () => {
  it('decide over everybody but themselves and the creator', async () => {
    const [ada, ben, cleo, sol] = await people(db, 'Ada', 'Ben', 'Cleo', 'Sol');
    const { id, member } = await room(db, 'friends', [ada, ben, cleo]);
    const setAdmin = (who: Person, whom: Person, on = true) =>
      refusalOf(who.ask('select set_admin($1, $2)', [member[whom.id], on]));
    const remove = (who: Person, whom: Person) => refusalOf(who.ask('select remove_member($1)', [member[whom.id]]));
    // As a plain member Ben can neither raise himself nor remove others.
    expect([await setAdmin(ben, ben), await remove(ben, cleo)]).toEqual(Array(2).fill('not_allowed'));
    // Sol is not in the room. How the call answers is left open; what counts is that Cleo is still
    // there.
    await remove(sol, cleo);
    expect(await membersOf(cleo, id)).toHaveLength(3);
    expect(await setAdmin(ada, ben)).toBeNull();
    // Ben is an admin by now, but he can neither touch the creator nor remove himself.
    expect([await setAdmin(ben, ada, false), await remove(ben, ada), await remove(ben, ben)]).toEqual(
      Array(3).fill('not_allowed'),
    );
    // Removing somebody twice is no failure, so a repeated request does no harm. Making an admin
    // of somebody who has gone is refused.
    expect([await remove(ben, cleo), await remove(ben, cleo)]).toEqual([null, null]);
    expect(await setAdmin(ben, cleo)).toBe('not_allowed');
    expect(await membersOf(cleo, id)).toEqual([]);
    expect(await cleo.ask('select id from constellations')).toEqual([]);

    const couple = await room(db, 'couple', [ada, ben]);
    expect(await refusalOf(ada.ask('select remove_member($1)', [couple.member[ben.id]]))).toBe('not_allowed');
  });

  it('never run out while a circle has members', async () => {
    const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
    const { id } = await room(db, 'friends', [ada, ben, cleo]);
    await leave(ada, id);
    // Leaving again changes nothing and does not fail.
    await leave(ada, id);
    // Ben takes over as host, admin and creator. `has_started` stays false for him, as somebody
    // else began the room.
    expect(await membersOf(cleo, id)).toMatchObject([
      { display_name: 'Ben', role: 'host', is_admin: true, is_creator: true, has_started: false },
      { display_name: 'Cleo', role: 'member', is_admin: false, is_creator: false },
    ]);
    // The last two leave at the same moment, so neither can be handed the room by the other. It
    // must still be closed, with nothing but its entry among past rooms.
    await Promise.all([leave(ben, id), leave(cleo, id)]);
    expect(await tablesWith(id)).toEqual(['private.past_rooms']);
  });
});

it.each(['couple', 'direct'] as const)(
  'closes a %s room for both, and keeps track of the files in it',
  async (kind) => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    const { id, member } = await room(db, kind, [ada, ben]);
    // The path holds the room and then the owner, so the two photos can be told apart afterwards.
    const photo = (who: Person) => `${id}/${who.id}/evening.jpg`;
    for (const who of [ada, ben]) {
      await db.query(
        `insert into public.messages (constellation_id, sender_member_id, kind, media_path) values ($1, $2, 'photo', $3)`,
        [id, member[who.id], photo(who)],
      );
    }
    await leave(ben, id);
    expect(await tablesWith(id)).toEqual(['private.past_rooms']);
    // The messages are gone with the room, so their files would be forgotten unless the paths were
    // kept here. The length rules out extra rows, and the order does not matter.
    const { rows } = await db.query('select path, user_id from private.erased_media where user_id = any ($1)', [
      [ada.id, ben.id],
    ]);
    expect(rows).toHaveLength(2);
    expect(rows).toEqual(expect.arrayContaining([ada, ben].map((who) => ({ path: photo(who), user_id: who.id }))));
  },
);

it('gives nobody a second couple room, but lets an empty one give way', async () => {
  const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
  // Both requests start together and just one may win. Sorting compares null as the text 'null',
  // so the refusal comes first whichever of them lost.
  const twice = await Promise.all([create(ada, 'Us', 'couple'), create(ada, 'Us', 'couple')].map(refusalOf));
  expect(twice.sort()).toEqual(['already_in_a_couple', null]);
  const enter = async (who: Person, id: string) =>
    (await db.query('select private.enter_room($1, $2, true, true, true, true) as outcome', [id, who.id])).rows[0]
      ?.outcome;
  const his = await room(db, 'couple', [ben]);
  // Ada's own couple room has nobody else in it, so it makes way when she joins Ben. That fills
  // his room, and Cleo finds it full.
  expect([await enter(ada, his.id), await enter(cleo, his.id)]).toEqual(['joined', 'full']);
  expect(await ada.ask('select id from constellations')).toEqual([{ id: his.id }]);
  const hers = await room(db, 'couple', [cleo]);
  // Ada now shares a couple room with Ben, and such a room does not give way.
  expect(await enter(ada, hers.id)).toBe('in_a_couple');
});

describe('who may see and change what', () => {
  it('shows people to those who share a room with them or whom they asked to connect', async () => {
    const [ada, ben, cleo, sol] = await people(db, 'Ada', 'Ben', 'Cleo', 'Sol');
    const { id } = await room(db, 'friends', [ada, ben]);
    await room(db, 'friends', [ben, cleo]);
    await db.query('insert into private.connections (asker, asked) values ($1, $2)', [sol.id, ada.id]);
    const seenBy = async (who: Person) =>
      (await who.ask('select display_name from profiles order by display_name')).map((row) => row.display_name);
    // Seeing people does not pass on: Ada and Cleo each share a room with Ben but do not see each
    // other. Sol's request shows Sol to Ada, while Sol sees nothing of her yet.
    expect(await Promise.all([ada, ben, cleo, sol].map(seenBy))).toEqual([
      ['Ada', 'Ben', 'Sol'],
      ['Ada', 'Ben', 'Cleo'],
      ['Ben', 'Cleo'],
      ['Sol'],
    ]);
    expect([
      await membersOf(cleo, id),
      await cleo.ask('select id from memberships where constellation_id = $1', [id]),
    ]).toEqual([[], []]);
  });

  it('lets members change their own sharing alone', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    const { id, member } = await room(db, 'friends', [ada, ben]);
    // `returning id` tells whether a row was changed. Somebody else's row is filtered out and
    // gives an empty list, not an error.
    const change = (column: string, value: unknown, whom: Person) =>
      ben.ask(`update memberships set ${column} = $1 where id = $2 returning id`, [value, member[whom.id]]);
    expect(await change('share_exact', true, ben)).toEqual([{ id: member[ben.id] }]);
    expect(await change('share_exact', true, ada)).toEqual([]);
    // These columns are closed even in one's own row, so the missing grant fails the statement
    // before any row is looked at.
    for (const [column, value] of [
      ['is_admin', true],
      ['role', 'host'],
      ['constellation_id', id],
      ['joined_at', '2020-01-01'],
    ]) {
      expect(await refusalOf(change(column as string, value, ben))).toContain('permission denied');
    }
    for (const statement of [
      `insert into memberships (constellation_id, user_id) values ('${id}', '${ben.id}')`,
      `update constellations set name = 'Mine'`,
      `update profiles set display_name = 'Ada'`,
    ]) {
      expect(await refusalOf(ben.ask(statement))).toContain('permission denied');
    }
    // A photo path has to begin with the id of its own profile; a check on the table enforces it.
    const setPhoto = (owner: Person) => ben.ask('update profiles set photo_path = $1', [`${owner.id}/1.jpg`]);
    expect(await refusalOf(setPhoto(ben))).toBeNull();
    await expect(setPhoto(ada)).rejects.toMatchObject({ code: '23514' });
  });

  it('takes a block twice, tells its author alone, and leaves both in their rooms', async () => {
    const [ada, ben] = await people(db, 'Ada', 'Ben');
    const { id } = await room(db, 'friends', [ada, ben]);
    const block = (by: Person, blocker: Person, blocked: Person) =>
      by.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [blocker.id, blocked.id]);
    // Ben tries to write a block in Ada's name and one against himself. The answers are kept to be
    // compared once a real block exists.
    const refusals = () => Promise.all([block(ben, ada, ben), block(ada, ben, ada)].map(refusalOf));
    const before = await refusals();
    expect(before).toEqual(Array(2).fill(expect.stringContaining('row-level security')));
    // Both inserts carry the same pair and run together, and neither may fail on the duplicate.
    await Promise.all([block(ada, ada, ben), block(ada, ada, ben)]);
    expect(await refusals()).toEqual(before); // trying to make a block must not show that there is one
    expect(await ada.ask('select blocked_id from blocks')).toEqual([{ blocked_id: ben.id }]);
    expect(await ben.ask('select blocked_id from blocks')).toEqual([]);
    expect(await membersOf(ben, id)).toHaveLength(2);
    // A block means nothing to the one who is blocked: deleting it or calling `unblock_person`
    // leaves Ada's row alone. Ada naming herself does not touch it either.
    await ben.ask('delete from blocks where blocked_id = $1', [ben.id]);
    expect(await ada.ask('select blocked_id from blocks')).toHaveLength(1);
    await ben.ask('select unblock_person($1)', [ben.id]);
    await ada.ask('select unblock_person($1)', [ada.id]);
    expect(await ada.ask('select blocked_id from blocks')).toHaveLength(1);
    await ada.ask('select unblock_person($1)', [ben.id]);
    expect(await ada.ask('select blocked_id from blocks')).toEqual([]);
  });
});

describe('people who delete the account while', () => {
  // Whether two calls really overlap is a matter of chance, so each race is run twelve times.
  const rounds = Array.from({ length: 12 }, (_, n) => n);

  it('they make a room leave none without members', async () => {
    if (db.kind !== 'server') return; // takes two connections
    for (const round of rounds) {
      const [ada] = await people(db, 'Ada');
      // Either call may win, so a refused creation is fine here. What must not be left is a room
      // that was made for somebody who has gone, which the query below looks for in the whole
      // database.
      await Promise.all([refusalOf(create(ada, 'Evening', round % 2 ? 'friends' : 'couple')), leaveForGood(ada)]);
    }
    const { rows } = await db.query(
      'select from constellations c where not exists (select from memberships m where m.constellation_id = c.id)',
    );
    expect(rows).toEqual([]);
  });

  it('they are let into a room block nobody', async () => {
    if (db.kind !== 'server') return;
    for (const _ of rounds) {
      const [ada, ben] = await people(db, 'Ada', 'Ben');
      const [{ code } = { code: '' }] = await create(ada, 'Evening');
      await ben.ask('select * from request_to_join($1, true, true, true, true)', [code]);
      const accept = ada.ask('select answer_join_request(id, true) from join_requests_to_me()');
      // If the two waited for each other, Postgres would break the deadlock by failing one of
      // them, and its refusal would show in place of null.
      expect(await Promise.all([refusalOf(accept), leaveForGood(ben)])).toEqual([null, null]);
    }
  });

  it('the two take back their blocks wait for nobody for ever', async () => {
    if (db.kind !== 'server') return;
    for (const _ of rounds) {
      const [ada, ben] = await people(db, 'Ada', 'Ben');
      await room(db, 'friends', [ada, ben]);
      // The blocks go both ways, so the two calls and the deletion all work on the same two people
      // at once.
      await db.query('insert into blocks (blocker_id, blocked_id) values ($1, $2), ($2, $1)', [ada.id, ben.id]);
      const unblock = (by: Person, whom: Person) => refusalOf(by.ask('select unblock_person($1)', [whom.id]));
      expect(await Promise.all([unblock(ada, ben), unblock(ben, ada), leaveForGood(ben)])).toEqual([null, null, null]);
    }
  });

  // Can stand below the tests that use it, since vitest runs their bodies only after the whole
  // `describe` callback has finished.
  const leaveForGood = (who: Person) => refusalOf(who.ask('select delete_my_account()'));
});

it('does for an account that was removed by hand what its owner would have done', async () => {
  const [ada, ben, cleo] = await people(db, 'Ada', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ada, ben, cleo]);
  const own = await room(db, 'friends', [ada]);
  await room(db, 'couple', [ada, ben]);
  const say = 'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)';
  await ada.ask(say, [circle.id, circle.member[ada.id], 'Lanterns tonight']);
  // Goes round `delete_my_account`, so whatever follows has to come from the deletion of the row
  // itself.
  await db.query('delete from auth.users where id = $1', [ada.id]);
  expect(await membersOf(ben, circle.id)).toMatchObject([
    { display_name: 'Ben', is_admin: true, is_creator: true },
    { display_name: 'Cleo', is_admin: false },
  ]);
  // The message keeps its place in the conversation but loses its words.
  expect(await ben.ask('select body from messages')).toEqual([{ body: null }]);
  // Unlike a room that its last member leaves, this one has no entry among past rooms either.
  expect(await tablesWith(own.id)).toEqual([]);
  expect(await ben.ask('select id from constellations')).toEqual([{ id: circle.id }]);
  // The couple room that Ben shared with Ada is closed, so he is free to begin another.
  expect(await refusalOf(create(ben, 'Us two', 'couple'))).toBeNull();
});

it('takes no thousands of blocks or rooms from one person, which would hold up everybody', async () => {
  const [ada] = await people(db, 'Ada');
  const { rows: crowd } = await db.query<{ id: string }>(
    'insert into auth.users (id) select gen_random_uuid() from generate_series(1, 101) returning id',
  );
  const ids = crowd.map(({ id }) => id);
  await db.query(`insert into profiles (id, display_name) select unnest($1::uuid[]), 'Crowd'`, [ids]);
  const block = (whom: string[]) =>
    ada.ask('insert into blocks (blocker_id, blocked_id) select $1, unnest($2::uuid[])', [ada.id, whom]);
  // Ids without an account are dropped quietly, so even 9,000 of them neither fail nor leave a
  // row.
  await block(Array.from({ length: 9000 }, () => randomUUID())); // nobody, which is no failure
  expect(await ada.ask('select from blocks')).toEqual([]);
  // All 101 people exist this time, which is too many. PostgREST turns the code PT429 into the
  // HTTP status 429.
  await expect(block(ids)).rejects.toMatchObject({ code: 'PT429' });
  // Puts Ada into 200 rooms in one statement, without the checks of the ordinary way in, so that
  // the next one she makes is over the limit.
  await db.query(
    `with made as (insert into constellations (kind, share_place, share_glow, share_activity, share_battery)
       select 'friends', true, true, true, true from generate_series(1, 200) returning id)
     select private.enter_room(id, $1, true, true, true, true) from made`,
    [ada.id],
  );
  await expect(create(ada, 'One more')).rejects.toMatchObject({ code: 'PT429' });
});

it('tells a former member by no word who is still in the room', async () => {
  const [ada, ben, cleo, sol] = await people(db, 'Ada', 'Ben', 'Cleo', 'Sol');
  const { id, member } = await room(db, 'friends', [ada, ben, cleo, sol]);
  await leave(cleo, id);
  await leave(sol, id);
  const plan = `insert into scheduled_calls (constellation_id, starts_at, kind, created_by, invitees) values ($1, '2999-01-01', 'audio', `;
  // Each entry pairs a statement with its parameters for a given person, so the same attempt can
  // be made about somebody who stayed and somebody who left.
  const tries: [string, (of: Person) => unknown[]][] = [
    [
      'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)',
      (of) => [id, member[of.id], 'x'],
    ],
    ['insert into beacons (member_id, captured_at) values ($1, now())', (of) => [member[of.id]]],
    [`${plan} $2, '{}')`, (of) => [id, of.id]],
    [`${plan} $2, array[$3::uuid])`, (of) => [id, sol.id, of.id]],
    [`${plan} $2, array[$3::uuid])`, (of) => [id, ada.id, of.id]],
    ['select remove_member($1)', (of) => [member[of.id]]],
    ['select set_admin($1, true)', (of) => [member[of.id]]],
    ['select set_movement_watch($1, true)', (of) => [member[of.id]]],
  ];
  // Sol has left and tries everything once about Ben, who is still there, and once about Cleo, who
  // is not. The texts only have to be the same, whatever they say; the statement is compared along
  // with them so that a failure shows which one differs.
  for (const [statement, about] of tries) {
    const [there, gone] = [
      await refusalOf(sol.ask(statement, about(ben))),
      await refusalOf(sol.ask(statement, about(cleo))),
    ];
    expect([statement, there]).toEqual([statement, gone]);
  }
  // Ada and Ben are still in the room, so none of the attempts has removed anybody.
  expect(await membersOf(ada, id)).toHaveLength(2);
});

it('tells members of a change in everything of a room that they read', async () => {
  // Left out of the check, so the trigger need not name them.
  const never = ['id', 'kind'];
  // `tgattr` holds the columns that the trigger named 'changes' is limited to. A column that
  // members may read but that is missing there would change without their being told.
  const { rows } = await db.query<{ column: string; is_read: boolean; is_told: boolean }>(
    `select a.attname as column,
       has_column_privilege('authenticated', a.attrelid, a.attnum, 'select') as is_read,
       a.attnum = any (select unnest(t.tgattr) from pg_trigger t where t.tgrelid = a.attrelid and t.tgname = 'changes')
         as is_told
     from pg_attribute a
     where a.attrelid = 'public.constellations'::regclass and a.attnum > 0 and not a.attisdropped`,
  );
  const untold = rows.filter(({ column, is_read, is_told }) => is_read && !is_told && !never.includes(column));
  // The first value makes sure that the trigger names columns at all, so the empty list beside it
  // means something.
  expect([rows.some(({ is_told }) => is_told), untold]).toEqual([true, []]);
});
