import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

async function send(from: Person, { id, member }: TestRoom, to: Person, kind: string): Promise<string> {
  const rows = await from.ask<{ id: string }>('select send_flare($1, $2, $3, $4) as id', [
    id,
    member[to.id],
    kind,
    `${kind} · to ${to.name}`,
  ]);
  return rows[0]?.id ?? '';
}
const answer = (by: Person, flare: string, text: string | null) =>
  by.ask(
    `update flares set answer = $2, answered_at = '2020-01-01' where id = $1 and answered_at is null returning id`,
    [flare, text],
  );

it('refuses a third check-in while two wait for an answer', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const ask = () => send(ann, circle, ben, 'home_safe');
  const outcomes = await Promise.all([ask(), ask(), ask()].map(refusalOf));
  expect(outcomes.sort()).toEqual([null, null, 'flare_budget_exhausted'].sort());
  await send(ann, circle, ben, 'thinking_of_you');
  await send(ben, circle, ann, 'home_safe');
  const flares = await ben.ask<{ id: string; kind: string }>('select id, kind from flares order by created_at');
  const asked = flares.filter(({ kind }) => kind === 'home_safe');
  await answer(ben, asked[1]?.id ?? '', 'Later');
  await send(ann, circle, ben, 'free_to_talk');
  await send(ann, circle, ben, 'free_to_talk');
  expect(await refusalOf(ask())).toBe('flare_budget_exhausted');
  await db.exec(`update flares set created_at = created_at - interval '1 day'`);
  await ask();
});

it('takes the first answer, from the asked person alone, and tells who asked', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const flare = await send(ann, circle, ben, 'home_safe');
  for (const other of [ann, cleo]) expect(await answer(other, flare, 'Home now')).toEqual([]);
  await expect(answer(ben, flare, 'Coming')).rejects.toMatchObject({ code: '23514' });
  expect(await refusalOf(answer(ben, flare, null))).toBe('answer_missing');
  expect(await answer(ben, flare, 'Home now')).toEqual([{ id: flare }]);
  expect(await answer(ben, flare, 'Later')).toEqual([]);
  expect(await cleo.ask(`select answer, answered_at > now() - interval '1 minute' as just_now from flares`)).toEqual([
    { answer: 'Home now', just_now: true },
  ]);
  expect(await cleo.ask('select body, kind, flare_id from messages')).toEqual([
    { body: 'home_safe · to Ben', kind: 'flare', flare_id: flare },
  ]);
  const { rows } = await db.query(
    `select user_id, data ->> 'head' as head, data ->> 'line' as line, tag from private.push_outbox where from_user = $1`,
    [ben.id],
  );
  expect(rows).toEqual([{ user_id: ann.id, head: 'Ben answered', line: "I'm home", tag: `checkin-${flare}` }]);
});

it('asks only people one shares the room with, who let it through', async () => {
  const [ann, ben, cleo, eve] = await people(db, 'Ann', 'Ben', 'Cleo', 'Eve');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const other = await room(db, 'couple', [ann, eve]);
  const flare = await send(ben, circle, ann, 'home_safe');
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  expect(await ann.ask('select id from flares')).toEqual([]);
  expect(await answer(ann, flare, 'Home now')).toEqual([]);
  const refused: [Person, TestRoom, Person, string][] = [
    [ann, circle, ben, 'home_safe'],
    [ben, circle, ann, 'home_safe'],
    [ann, circle, ann, 'home_safe'],
    [ann, circle, cleo, 'come_home'],
    [eve, circle, cleo, 'home_safe'],
    [ann, { ...circle, member: other.member }, eve, 'home_safe'],
  ];
  for (const [from, where, to, kind] of refused)
    expect(await refusalOf(send(from, where, to, kind))).toBe('not_allowed');
  await send(ann, other, eve, 'come_home');
  await db.query(
    `insert into private.pauses (user_id, ends_at, allow_from) values ($1, now() + interval '1 hour', $2)`,
    [cleo.id, [ann.id]],
  );
  await send(ann, circle, cleo, 'home_safe');
  expect(await refusalOf(send(ben, circle, cleo, 'home_safe'))).toBe('they_are_paused');
  await db.query(`update private.pauses set ends_at = now() where user_id = $1`, [cleo.id]);
  await send(ben, circle, cleo, 'home_safe');
});

it('lets one ask though what others asked waits for an answer', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const { id, member } = await room(db, 'friends', [ann, ben, cleo]);
  const ask = (by: Person) =>
    refusalOf(by.ask(`select send_flare($1, $2, 'home_safe', 'Home?')`, [id, member[cleo.id]]));
  expect([await ask(ben), await ask(ben), await ask(ann)]).toEqual([null, null, null]);
});
