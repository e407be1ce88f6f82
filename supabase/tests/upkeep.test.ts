import { expect, it } from 'vitest';
import { asService, freshDatabase } from './kit';

it('sweeps with every part that the migrations bring, also after one that fails', async () => {
  const db = await freshDatabase();
  await db.exec(`
    create function private.sweep_that_fails() returns void language plpgsql as $$ begin perform 1 / 0; end $$;
    create function private.sweep_that_works() returns void language sql as $$ insert into private.rates values ('done', now(), 1) $$;
    insert into private.rates values ('old', now() - interval '3 days', 1);
  `);
  await asService(db)('select sweep()');
  expect((await db.query('select key from private.rates')).rows).toEqual([{ key: 'done' }]);
  await db.close();
});
