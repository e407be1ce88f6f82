/*
 * Runs short-lived photo, video and text posts against a freshly built database and checks who can
 * read them, who can post them and how views are counted. People from the kit act through their
 * own queries, while direct calls on the shared database stand in for stored files and the passing
 * of time. A photo's path has to be in storage before the moment naming it is posted, so the tests
 * upload first. The tests share one database, and each makes its own people and room.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type Post = { id: string; path?: string; kind?: string; ms?: number | null; to: (string | undefined)[] };
/**
 * The path carries room, author and moment, so naming somebody else's path is enough to have a
 * post refused.
 */
const pathOf = (by: Person, { id }: TestRoom, moment: string) => `${id}/${by.id}/${moment}.jpg`;
/**
 * Inserts straight through the database rather than as a person, so it only puts the row there and
 * tests no upload rule.
 */
const upload = (name: string) =>
  db.query(`insert into storage.objects (bucket_id, name) values ('moments', $1)`, [name]);
/**
 * Path, kind and length have defaults, so a test names only what it changes. The call goes out as
 * the given person, and a refusal rejects the promise, for refusalOf to read.
 */
const post = async (
  by: Person,
  where: TestRoom,
  { id, path = pathOf(by, where, id), kind = 'photo', ms = null, to }: Post,
) =>
  (
    await by.ask<{ id: string }>('select post_moment($1, $2, $3, null, $4, $5, $6::uuid[]) as id', [
      id,
      where.id,
      kind,
      path,
      ms,
      to,
    ])
  )[0]?.id;
const visible = async (by: Person) => (await by.ask<{ id: string }>('select * from sparks')).map((row) => row.id);

it('shows a moment to chosen people for a day, and counts who looked', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const id = randomUUID();
  // Ann lists herself too. The total of 1 further down shows that the author is not counted among
  // those who may look.
  const to = [circle.member[ben.id], circle.member[ann.id]];
  expect(await refusalOf(post(ann, circle, { id, to }))).toBe('moment_file_missing');
  await upload(pathOf(ann, circle, id));
  expect(await post(ann, circle, { id, to })).toBe(id);
  // An empty list would leave nobody to see a new moment, yet the same id comes back, and Ben
  // still sees the moment below.
  expect(await post(ann, circle, { id, to: [] })).toBe(id); // the phone lost the first answer
  expect(await refusalOf(post(ben, circle, { id, to }))).toBe('not_allowed');
  const shown = async () => [await visible(ann), await visible(ben), await visible(cleo)];
  const files = async () =>
    Promise.all(
      [ann, ben, cleo].map(
        async (person) => (await person.ask('select from storage.objects where bucket_id = $1', ['moments'])).length,
      ),
    );
  expect([await shown(), await files()]).toEqual([
    [[id], [id], []],
    [1, 1, 0],
  ]);
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  expect([await shown(), await files()]).toEqual([
    [[id], [], []],
    [1, 0, 0],
  ]);
  await ben.ask('delete from blocks');

  const count = 'select * from moment_seen_count($1)';
  // Cleo was not chosen, Ann is the author and Ben looks twice, which together must count as one
  // viewer.
  for (const person of [cleo, ann, ben, ben]) await person.ask('select mark_spark_seen($1)', [id]);
  expect(await ann.ask(count, [id])).toEqual([{ seen: 1, total: 1 }]);
  expect(await ben.ask(count, [id])).toEqual([]);

  // Expiry hides the row from its author as well, though her file stays readable.
  await db.query(`update sparks set expires_at = now()`);
  expect([await shown(), await files()]).toEqual([
    [[], [], []],
    [1, 0, 0],
  ]); // one's own file can still be removed
  // Moves the expiry more than a day back, so that the sweep really deletes the row instead of
  // leaving it hidden.
  await db.query(`update sparks set expires_at = now() - interval '25 hours'`);
  await db.query('select private.sweep_moments()');
  expect((await db.query('select from sparks')).rows).toEqual([]);
});

it("refuses what is not the writer's to post", async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  const id = randomUUID();
  await upload(pathOf(ann, circle, id));
  const to = [circle.member[ben.id]];
  // Each case changes one thing in a post that would otherwise pass, so the refusal can only come
  // from that change.
  const cases: [string, Person, Partial<Post>][] = [
    ['not_allowed', stranger, {}],
    ['not_allowed', ann, { path: pathOf(ben, circle, id) }],
    ['not_allowed', ann, { kind: 'video', path: pathOf(ann, circle, id).replace('jpg', 'mp4'), ms: 30_501 }],
    ['not_allowed', ann, { kind: 'text' }],
    ['nobody_to_see_it', ann, { to: [circle.member[ann.id]] }],
  ];
  for (const [refusal, by, change] of cases)
    expect(await refusalOf(post(by, circle, { id, to, ...change }))).toBe(refusal);
  // Ben is the only recipient, so his block empties the list just as naming only oneself does.
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  expect(await refusalOf(post(ann, circle, { id, to }))).toBe('nobody_to_see_it');
  await ben.ask('delete from blocks');
  // Comes last, because Ann can post nothing more once she is dark.
  await ann.ask(`select go_dark(now() + interval '1 hour', true, '{}')`);
  expect(await refusalOf(post(ann, circle, { id, to }))).toBe('dark_writes_nothing');
});

it('counts one of two who looked', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const [moment] = await ann.ask<{ id: string }>(`select post_spark($1, 'Look up', $2::uuid[]) as id`, [
    circle.id,
    [circle.member[ben.id], circle.member[cleo.id]],
  ]);
  await ben.ask('select mark_spark_seen($1)', [moment?.id]);
  expect(await ann.ask('select * from moment_seen_count($1)', [moment?.id])).toEqual([{ seen: 1, total: 2 }]);
});

it('posts and styles a few words', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const pair = await room(db, 'direct', [ann, ben]);
  const say = (words: string) =>
    ann.ask<{ id: string }>('select post_spark($1, $2, $3::uuid[]) as id', [pair.id, words, [pair.member[ben.id]]]);
  expect(await refusalOf(say('  '))).toBe('body_length');
  const [{ id } = { id: '' }] = await say(' The light outside \n');
  // The unknown ground is dropped without an error: the row below keeps 'serif' and has null as
  // its ground.
  await ann.ask(`select style_moment($1, 'serif', 'neon')`, [id]);
  expect(await refusalOf(ben.ask(`select style_moment($1, 'serif', 'night')`, [id]))).toBe('not_allowed');
  expect(await ben.ask('select body, text_font, text_ground from sparks')).toEqual([
    { body: 'The light outside', text_font: 'serif', text_ground: null },
  ]);
});
