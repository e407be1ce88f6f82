import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { countdownLine, milestoneDue } from '../../src/plans/data/countdown';
import { daysBetween } from '../../src/plans/data/days';
import { freshDatabase, people, room } from './kit';

let db: Database;
beforeAll(async () => {
  db = await freshDatabase();
  // Sweeps at every step, and notes at which one each message came.
  await db.exec(`
    create function public.play(p_from timestamptz, p_to timestamptz, p_step interval) returns void
    language plpgsql as $$
    declare t timestamptz;
    begin
      for t in select generate_series(p_from, p_to, p_step) loop
        perform private.sweep_countdowns(t);
        update public.messages set created_at = t where countdown_plan is not null and created_at < '2029-01-01';
      end loop;
    end $$`);
});
afterAll(() => db.close());

async function couple() {
  const [ada, noor] = await people(db, 'Ada', 'Noor');
  const us = await room(db, 'couple', [ada, noor]);
  const plan = async (title: string, onDate: string, atTime: string | null, tz: string) => {
    const [made] = await ada.ask<{ id: string }>(
      `insert into couple_plans (constellation_id, added_by, kind, title, on_date, at_time, tz)
       values ($1, $2, 'eat', $3, $4, $5, $6) returning id`,
      [us.id, ada.id, title, onDate, atTime, tz],
    );
    return made?.id;
  };
  const lines = async (id: string | undefined) => {
    const told = await noor.ask<{ body: string; at: Date }>(
      'select body, created_at as at from messages where countdown_plan = $1 order by created_at',
      [id],
    );
    return told.map(({ body, at }) => `${new Date(at).toISOString().slice(0, 16)} ${body}`);
  };
  return { ada, noor, us, plan, lines };
}

const [FROM, TO] = ['2030-03-27T00:00Z', '2030-04-02T12:00Z']; // Europe's clocks change on the 31st

/** What the app's own rules make of the same minutes. */
function expected(title: string, onDate: string, atTime: string | null, zone: string): string[] {
  const clock = new Intl.DateTimeFormat('sv', { timeZone: zone, dateStyle: 'short', timeStyle: 'short' });
  const told = new Map<number, string>();
  for (let at = Date.parse(FROM); at <= Date.parse(TO); at += 60_000) {
    const [day = '', time = ''] = clock.format(at).split(' ');
    const days = daysBetween(day, onDate) ?? -1;
    const minute = Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
    if (!told.has(days) && milestoneDue(days, minute, atTime)) {
      told.set(days, `${new Date(at).toISOString().slice(0, 16)} ${countdownLine(title, days, atTime)}`);
    }
  }
  return [...told.values()];
}

it('counts down minute by minute as the app says it does, wherever the plan was made', async () => {
  const { ada, plan, lines } = await couple();
  await ada.ask(`insert into notification_prefs (user_id, tz) values ($1, 'Africa/Lagos')`, [ada.id]);
  const cases = ['Africa/Lagos', 'Europe/London', 'America/New_York'].flatMap((zone) =>
    [null, '00:30', '02:30', '07:30', '20:00'].map((time) => ['Dinner', '2030-03-31', time, zone] as const),
  );
  const made = await Promise.all(cases.map(async (each) => [each, await plan(...each)] as const));
  const nowhere = await plan('  ', '2030-03-30', '09:05', 'Mars/Base');
  const done = await plan('Done', '2030-03-30', null, 'UTC');
  await ada.ask('select set_plan_done($1, true)', [done]);
  await db.query(`select play($1, $2, '1 minute')`, [FROM, TO]);
  for (const [each, id] of made) expect([each, await lines(id)]).toEqual([each, expected(...each)]);
  expect(await lines(nowhere)).toEqual([
    '2030-03-27T07:00 A plan · in 3 days',
    '2030-03-29T07:00 A plan · tomorrow at 09:05',
    '2030-03-30T07:00 A plan · today at 09:05',
  ]);
  expect(await lines(done)).toEqual([]);
});

it('begins again when a plan moves, leaves out what would come late, and catches up after a rest', async () => {
  const { ada, plan, lines, noor } = await couple();
  const id = await plan('Dinner', '2030-03-30', '19:30', 'Europe/London');
  const change = (set: string) => ada.ask(`update couple_plans set ${set} where id = $1`, [id]);
  await db.query(`select play($1, '2030-03-27T08:30Z', '61 minutes')`, [FROM]);
  await change(`title = 'Late dinner', at_time = '19:30:00'`);
  await change(`on_date = '2030-03-31'`);
  await change(`on_date = '2030-03-30'`);
  const moved = await noor.ask(
    `select sender_user_id, body, kind, countdown_days from messages where sender_user_id is not null order by created_at`,
  );
  expect(moved).toEqual(
    ['Sun 31 Mar', 'Sat 30 Mar'].map((day) => ({
      sender_user_id: ada.id,
      body: `Late dinner moved to ${day} at 19:30`,
      kind: 'system',
      countdown_days: null,
    })),
  );
  await db.query(`delete from messages where sender_user_id is not null`);
  // it got this day an hour after the chat would have told of it
  await db.query(`update private.countdowns set since = '2030-03-27T09:00Z' where plan_id = $1`, [id]);
  await db.query(`select play('2030-03-27T09:00Z', $1, '61 minutes')`, [TO]);
  expect((await lines(id)).map((line) => line.slice(17))).toEqual([
    'Dinner · in 3 days',
    'Late dinner · tomorrow at 19:30',
    'Late dinner · today at 19:30',
  ]);
});

it('tells nothing of a plan that has changed since the sweep began', async () => {
  const { ada, plan, lines } = await couple();
  const sweepLate = async (change: string, title: string) => {
    const id = await plan(title, '2030-03-30', '19:30', 'UTC');
    const { rows } = await db.query<{ read: string }>('select p::text as read from couple_plans p where id = $1', [id]);
    await ada.ask(change, [id]);
    await db.query(`select private.count_down($1::public.couple_plans, '2030-03-30T09:00Z')`, [rows[0]?.read]);
    return (await lines(id)).map((line) => line.slice(17));
  };
  expect(await sweepLate('select set_plan_done($1, true)', 'Done')).toEqual([]);
  expect(await sweepLate('delete from couple_plans where id = $1', 'Gone')).toEqual([]);
  expect(await sweepLate(`update couple_plans set on_date = '2030-05-01' where id = $1`, 'Late')).toEqual([
    'Late moved to Wed 1 May at 19:30',
  ]);
  expect(await sweepLate(`update couple_plans set title = 'Supper' where id = $1`, 'Dinner')).toEqual([
    'Supper · today at 19:30',
  ]);
});
