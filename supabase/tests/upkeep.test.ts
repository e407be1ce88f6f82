/*
 * Runs the regular clean-up against fresh databases and checks two things: that one failing part
 * doesn't stop the rest, and that a run over due countdowns shares its work among couples. Each
 * test makes its own database, since both compare exact rows that other data would disturb.
 */
import { expect, it } from 'vitest';
import { asService, freshDatabase, people, refusalOf, room } from './kit';

it('sweeps with every part that the migrations bring, also after one that fails', async () => {
  const db = await freshDatabase();
  await db.exec(`
    create function private.sweep_that_fails() returns void language plpgsql as $$ begin perform 1 / 0; end $$;
    create function private.sweep_that_works() returns void language sql as $$ insert into private.rates values ('done', now(), 1) $$;
    insert into private.rates values ('old', now() - interval '3 days', 1);
  `);
  // Nothing registers the two new functions, so sweep() has to find them itself. The division by
  // zero must not undo the other parts: the row from three days ago goes, and the fresh one from
  // the working part stays.
  await asService(db)('select sweep()');
  expect((await db.query('select key from private.rates')).rows).toEqual([{ key: 'done' }]);
  expect(await refusalOf(asService(db)(`select sweep_part('push')`))).toBe('no_such_part');
  await db.close();
});

it('lets no couple with thousands of plans for one day keep the others waiting', async () => {
  const db = await freshDatabase();
  const [ann, ben, cleo, dan] = await people(db, 'Ann', 'Ben', 'Cleo', 'Dan');
  const plans = (by: typeof ann, { id }: { id: string }, n: number) =>
    by.ask(
      `insert into couple_plans (constellation_id, added_by, kind, title, on_date, tz)
       select $1, $2, 'eat', 'Dinner', '2030-03-30', 'UTC' from generate_series(1, $3::int)`,
      [id, by.id, n],
    );
  const [loud, calm] = [await room(db, 'couple', [ann, ben]), await room(db, 'couple', [cleo, dan])];
  await plans(ann, loud, 5000);
  await plans(cleo, calm, 1);
  expect(await refusalOf(plans(ann, loud, 1))).toBe('too_many_plans');
  const [done] = await ann.ask<{ id: string }>('select id from couple_plans limit 1');
  const tick = (isDone: boolean) => refusalOf(ann.ask('select set_plan_done($1, $2)', [done?.id, isDone]));
  expect([await tick(true), await tick(false), await tick(true)]).toEqual([null, null, null]);
  // One plan is done, so this fills the 5000 open ones again and leaves no place for the done one
  // to come back.
  await plans(ann, loud, 1);
  expect(await tick(false)).toBe('too_many_plans');
  // The limit counts what each person added, so Ben still has room.
  expect(await refusalOf(plans(ben, loud, 1))).toBeNull();
  await db.query(`select private.sweep_countdowns('2030-03-30T09:00Z')`);
  const { rows } = await db.query(
    'select count(*)::int as told from messages where countdown_plan is not null group by constellation_id order by 1',
  );
  // One run tells 1 + 1999 = 2000 plans, and the single one of the calm couple is among them.
  expect(rows).toEqual([{ told: 1 }, { told: 1999 }]);
  await db.close();
});
