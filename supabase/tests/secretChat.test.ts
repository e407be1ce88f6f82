import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { call } from './gameKit';
import { as, freshDatabase, people, type Person, refusalOf, room } from './kit';

let db: Database;
beforeAll(async () => {
  db = await freshDatabase();
});
afterAll(() => db.close());

const KEY = `${'A'.repeat(43)}=`;
const publish = (by: Pick<Person, 'ask'>, key = KEY) => call(by, 'publish_secret_key', randomUUID(), key);
const send = (by: Person, to: string, id = randomUUID(), envelope = 'AQAB') =>
  by.ask('insert into secret_messages (id, constellation_id, envelope) values ($1, $2, $3)', [id, to, envelope]);
const waiting = async (by: Pick<Person, 'ask'>) => (await by.ask('select id from secret_messages')).length;
const keys = async (by: Pick<Person, 'ask'>) =>
  (await by.ask<{ user_id: string }>('select user_id from secret_keys')).length;

it('carries envelopes between the two of today, for whom they are to take away', async () => {
  const [ann, ben, cleo, dan] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dan');
  const us = await room(db, 'couple', [ann, ben]);
  await room(db, 'couple', [cleo, dan]);
  await room(db, 'friends', [ann, cleo]);
  await Promise.all([ann, ben, cleo].map((by) => publish(by)));
  expect([await keys(ann), await keys(ben), await keys(cleo), await keys(dan)]).toEqual([2, 2, 1, 1]);

  const id = randomUUID();
  await send(ann, us.id, id);
  expect(await refusalOf(send(ann, us.id, id))).toContain('duplicate');
  expect(await refusalOf(send(cleo, us.id))).toContain('row-level security');
  expect([await waiting(ann), await waiting(ben), await waiting(cleo)]).toEqual([1, 1, 0]);
  for (const by of [ann, cleo]) expect(await by.ask('delete from secret_messages returning id')).toEqual([]);
  expect(await refusalOf(ben.ask(`update secret_messages set envelope = 'AAAA'`))).toContain('permission denied');
  expect(await refusalOf(ann.ask('select session_id from secret_keys'))).toContain('permission denied');

  const pushes = () => db.query(`select user_id, body from private.push_outbox where tag = $1`, [`secret-${us.id}`]);
  await db.query('update private.push_outbox set sent_at = null');
  expect((await pushes()).rows).toEqual([{ user_id: ben.id, body: 'said something' }]);
  await ben.ask('delete from secret_messages');
  expect((await pushes()).rows).toEqual([]);
});

it('shows a partner of before nothing, and takes nothing from them', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const before = await room(db, 'couple', [ann, ben]);
  await publish(ann);
  await send(ann, before.id);
  await db.query('delete from memberships where constellation_id = $1 and user_id = $2', [before.id, ben.id]);
  await publish(ben);
  const now = await room(db, 'couple', [ben, cleo]);
  await send(cleo, now.id);
  expect([await waiting(ben), await keys(ben), await waiting(ann), await keys(ann)]).toEqual([1, 1, 1, 1]);
  for (const [by, to] of [
    [ben, before],
    [ann, now],
  ] as const) {
    expect(await refusalOf(send(by, to.id))).toContain('row-level security');
    expect(await by.ask('delete from secret_messages where constellation_id = $1 returning id', [to.id])).toEqual([]);
  }
});

it('takes what is sent over a block without a word, and shows nothing that waited', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const us = await room(db, 'couple', [ann, ben]);
  await publish(ann);
  await send(ann, us.id);
  await db.query('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  await send(ann, us.id);
  const { rows } = await db.query('select id from secret_messages where constellation_id = $1', [us.id]);
  expect([rows.length, await waiting(ben), await keys(ben)]).toEqual([1, 0, 1]);
});

it('forgets a key with the sign-in that published it', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  await room(db, 'couple', [ann, ben]);
  const { rows } = await db.query<{ id: string }>(
    'insert into auth.sessions (id, user_id, created_at, updated_at) values (gen_random_uuid(), $1, now(), now()) returning id',
    [ann.id],
  );
  const phone = { ask: as(db, ann.id, { session_id: rows[0]?.id }) };
  await publish(phone);
  expect(await keys(ben)).toBe(1);
  await db.query('delete from auth.sessions where id = $1', [rows[0]?.id]);
  expect([await keys(ben), await keys(ann)]).toEqual([0, 0]);
  expect(await refusalOf(publish(phone))).not.toBeNull();
});

it('empties envelopes after a week, of any number, and lets go of them after three months', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const us = await room(db, 'couple', [ann, ben]);
  const later = async (days: number) => {
    await db.query(
      `update secret_messages set created_at = created_at - $2 * interval '1 day' where constellation_id = $1`,
      [us.id, days],
    );
    await db.query('select private.sweep_secret()');
    return ben.ask('select envelope, count(*)::int from secret_messages group by envelope order by envelope desc');
  };
  await db.exec(`set session_replication_role = replica;
    insert into secret_messages (constellation_id, sender_user_id, envelope)
    select '${us.id}', '${ann.id}', 'AQAB' from generate_series(1, 4999);
    reset session_replication_role`);
  await send(ann, us.id);
  await expect(send(ann, us.id)).rejects.toMatchObject({ code: 'PT429' });
  await send(ben, us.id);
  await ann.ask('delete from secret_messages');
  expect(await later(8)).toEqual([{ envelope: 'AA==', count: 5000 }]);
  await send(ann, us.id);
  expect(await later(0)).toEqual([
    { envelope: 'AQAB', count: 1 },
    { envelope: 'AA==', count: 5000 },
  ]);
  expect(await later(90)).toEqual([{ envelope: 'AA==', count: 1 }]);
});

it.each(['', 'A', `${'A'.repeat(42)}==`, 'not a key', null])('publishes no key like %j', async (key) => {
  const [ann] = await people(db, 'Ann');
  expect(await refusalOf(call(ann, 'publish_secret_key', randomUUID(), key))).toBe('bad_key');
  expect(await refusalOf(call(ann, 'publish_secret_key', 'phone', KEY))).toBe('bad_key');
});
