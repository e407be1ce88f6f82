import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import type { Database } from './database';
import { freshDatabase } from './fresh';

const server = process.env.VELMORA_TEST_DATABASE || null;

// Whoever reads the database must not be able to tell which of the two it is.
describe.each(server ? ['embedded', 'server'] : ['embedded'])('%s', (kind) => {
  let db: Database;
  beforeAll(async () => {
    db = await freshDatabase(undefined, kind === 'server' ? server : null);
    await db.exec(`create table notes (id int primary key, body text not null);
      create type pair as (a int, b text); create type mood as enum ('low', 'high')`);
  });
  afterAll(() => db.close());

  it.each<[type: string, goesIn: unknown, comesOut: unknown]>([
    ['bool', true, true],
    ['int', -7, -7],
    ['bigint', 9007199254740991n, 9007199254740991],
    ['bigint', '9007199254740993', '9007199254740993'],
    ['numeric', '12345678901234567890.10', '12345678901234567890.10'],
    ['float8', 0.1, 0.1],
    ['text', 'a "b" \\ {c}, NULL', 'a "b" \\ {c}, NULL'],
    ['uuid', 'ADA00001-0000-4000-8000-000000000000', 'ada00001-0000-4000-8000-000000000000'],
    ['timestamptz', '2026-01-02T04:04:05.123456+01:00', '2026-01-02 03:04:05.123456+00'],
    ['timestamptz', new Date(0), '1970-01-01 00:00:00+00'],
    ['date', '2026-01-02', '2026-01-02'],
    ['jsonb', '{"a": [1, null, "x"]}', { a: [1, null, 'x'] }],
    ['json', '"text"', 'text'],
    ['bytea', new Uint8Array([0, 255]), '\\x00ff'],
    ['text[]', ['a', null, 'NULL', '', '"\\,{}'], ['a', null, 'NULL', '', '"\\,{}']],
    ['text[]', [], []],
    [
      'int[]',
      [
        [1, 2],
        [3, 4],
      ],
      [
        [1, 2],
        [3, 4],
      ],
    ],
    ['uuid[]', ['ada00001-0000-4000-8000-000000000000'], ['ada00001-0000-4000-8000-000000000000']],
    ['timestamptz[]', ['2026-01-02T03:04:05.000001Z'], ['2026-01-02 03:04:05.000001+00']],
    ['jsonb[]', ['{"a": 1}'], [{ a: 1 }]],
    ['pair', '(1,"x y")', '(1,"x y")'],
    ['mood[]', ['low', 'high'], '{low,high}'],
    ['text', null, null],
    ['jsonb', undefined, null],
  ])('%s %s', async (type, goesIn, comesOut) => {
    expect((await db.query(`select $1::${type} as value`, [goesIn])).rows).toEqual([{ value: comesOut }]);
  });

  it.each([
    ['select 1 from nowhere', [], { code: '42P01', message: 'relation "nowhere" does not exist', position: '15' }],
    ['insert into notes values (1, null)', [], { code: '23502', detail: 'Failing row contains (1, null).' }],
    ['select $1::bool', ['maybe'], { code: '22P02', message: 'invalid input syntax for type boolean: "maybe"' }],
    ['select $1::bytea', ['\\xg'], { code: '22023' }],
    ['select $1::text', ['a\0b'], { code: '22021' }],
    [`select 'a\0b'`, [], { code: '22021' }],
    ['select 1; select 2', [], { code: '42601' }],
    ['select $1::json', ['['.repeat(300_000)], { code: '54001', message: 'stack depth limit exceeded' }],
  ])('refuses %s', async (sql, values, error) => {
    await expect(db.query(sql, values)).rejects.toMatchObject(error);
    expect((await db.query('select 1 as one')).rows).toEqual([{ one: 1 }]);
  });

  it('counts the rows that changed, and answers the last of several statements', async () => {
    expect(await db.query(`insert into notes values (10, 'a'), (11, 'b')`)).toEqual({ rows: [], affected: 2 });
    expect((await db.query('select from notes')).affected).toBe(0);
    expect(await db.batch('delete from notes returning id; select 1 as one')).toEqual([{ one: 1 }]);
  });

  it('tells times finer than a millisecond, so that rows written together keep their order', async () => {
    const { rows } = await db.query<{ times: number; last: string }>(`
      select count(distinct at) as times, max(at) as last
      from (select clock_timestamp() as at from generate_series(1, 5000)) moments`);
    expect(rows[0]?.times).toBeGreaterThan(100);
    expect(Math.abs(Date.now() - Date.parse(rows[0]?.last ?? ''))).toBeLessThan(5000);
  });

  it('keeps all of a transaction or nothing', async () => {
    const add = (id: number, then: (tx: Pick<Database, 'query'>) => unknown) =>
      db.transaction(async (tx) => {
        await tx.query('insert into notes values ($1, $2)', [id, 'x']);
        await then(tx);
      });
    await add(1, () => {});
    await expect(add(2, () => Promise.reject(new Error('mine')))).rejects.toThrow('mine');
    await expect(add(3, (tx) => tx.query('select 1 / 0').catch(() => {}))).rejects.toMatchObject({ code: '25P02' });
    const deep = '['.repeat(300_000);
    const overrun = (tx: Pick<Database, 'query'>) => tx.query('select $1::json', [deep]).catch(() => {});
    await expect(add(4, overrun)).rejects.toMatchObject({ code: expect.stringMatching('25P02|54001') });
    const midway = `with made as (insert into notes values (5, 'x') returning id) select ($1 || id)::json from made`;
    await expect(db.query(midway, [deep])).rejects.toMatchObject({ code: '54001' });
    expect((await db.query('select id from notes')).rows).toEqual([{ id: 1 }]);
  });

  it('tells listeners what was committed, in that order, also after the engine had to start again', async () => {
    const heard: string[] = [];
    const release = await db.listen('News', (payload) => heard.push(payload));
    const say = (tx: Pick<Database, 'query'>, text: string) => tx.query(`select pg_notify('News', $1)`, [text]);
    await say(db, 'one');
    await db.transaction((tx) => say(tx, 'never').then(() => Promise.reject(new Error()))).catch(() => {});
    await db.query('select $1::json', ['['.repeat(300_000)]).catch(() => {});
    await say(db, 'two');
    await expect.poll(() => heard).toEqual(['one', 'two']);
    await release();
    await say(db, 'three');
    await db.query('select 1');
    expect(heard).toEqual(['one', 'two']);
  });
});
