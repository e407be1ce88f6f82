/*
 * Checks the rules for stored files in the database itself, with no storage service running: a row
 * in `storage.objects` stands for a file, and no bytes are involved. What a person can select,
 * insert or delete there is what they could open, upload or remove. The tests share one database,
 * so they use rooms of their own, and those that look at everything clear or filter what others
 * left. Time is simulated by moving timestamps back.
 */
import { randomUUID } from 'node:crypto';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { asCaller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { asService, freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

const upload = (by: Person, bucket: string, name: string) =>
  by.ask('insert into storage.objects (bucket_id, name, owner_id) values ($1, $2, $3)', [bucket, name, by.id]);
/**
 * There is no filter by person: the query runs as `by`, so the result is whatever the row rules
 * let them see.
 */
const seen = async (by: Person, bucket: string) =>
  (await by.ask<{ name: string }>('select name from storage.objects where bucket_id = $1 order by name', [bucket])).map(
    ({ name }) => name,
  );
/**
 * The file goes up before the message that names it, so for a moment it is one that no message
 * shows.
 */
const send = async (by: Person, where: TestRoom) => {
  const path = `${where.id}/${by.id}/${randomUUID()}.jpg`;
  await upload(by, 'media', path);
  const [sent] = await by.ask<{ id: string }>(
    `insert into messages (constellation_id, sender_member_id, kind, media_path) values ($1, $2, 'photo', $3) returning id`,
    [where.id, where.member[by.id], path],
  );
  return { path, id: sent?.id };
};

/** As the storage service removes a file for somebody. */
const remove = ({ id }: Person, name: string | undefined) =>
  asCaller(db, { role: 'authenticated', claims: { sub: id } }, async (tx) => {
    // The setting lasts only for this transaction, so the delete has to run in the same one. It
    // does not lift the row rules, as the role is still that of a signed-in person.
    await tx.query(`select set_config('storage.allow_delete_query', 'true', true)`);
    await tx.query('delete from storage.objects where name = $1', [name]);
  });

it('shows a chat file to whoever sees its message, and closes with it', async () => {
  const [ann, ben, cleo, stranger] = await people(db, 'Ann', 'Ben', 'Cleo', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  const { path, id } = await send(ann, circle);
  const unsent = `${circle.id}/${ann.id}/waiting.jpg`;
  await upload(ann, 'media', unsent);
  // Cleo joins after the message was sent, so she must not see its file although she is a member
  // now.
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, cleo.id]);
  expect([
    await seen(ann, 'media'),
    await seen(ben, 'media'),
    await seen(cleo, 'media'),
    await seen(stranger, 'media'),
  ]).toEqual([[path, unsent].toSorted(), [path], [], []]);
  await ann.ask('select delete_message_for_everyone($1)', [id]);
  // Ben loses the file with the message, while Ann still sees both of hers, the deleted message's
  // and the unsent one.
  expect([await seen(ben, 'media'), (await seen(ann, 'media')).length]).toEqual([[], 2]);
});

it('lets people write only into folders of their own, in rooms they are in', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  // Each entry breaks the rules in its own way: another's folder, no room, a folder too deep, a
  // room that does not exist, another's avatar folder, an unknown bucket.
  const refused: [string, string][] = [
    ['media', `${circle.id}/${ben.id}/a.jpg`],
    ['media', `${ann.id}/a.jpg`],
    ['media', `${circle.id}/${ann.id}/deep/a.jpg`],
    ['moments', `${randomUUID()}/${ann.id}/a.jpg`],
    ['avatars', `${ben.id}/a.jpg`],
    ['elsewhere', `${ann.id}/a.jpg`],
  ];
  for (const [bucket, name] of refused)
    expect(await refusalOf(upload(ann, bucket, name))).toContain('row-level security');
  const { path } = await send(ann, circle);
  await ann.ask('select leave_constellation($1)', [circle.id]);
  expect(await refusalOf(upload(ann, 'media', `${circle.id}/${ann.id}/late.jpg`))).toContain('row-level security');
  // Having left the room, Ann can add nothing there, but her earlier file is still listed so that
  // she can remove it.
  expect(await ann.ask('select * from my_uploads()')).toEqual([{ bucket: 'media', path }]);
  // A delete that the rules forbid matches no row and raises no error, so only looking afterwards
  // shows that it did nothing.
  await remove(ben, path);
  expect(await seen(ann, 'media')).toEqual([path]);
  await remove(ann, path);
  expect(await ann.ask('select * from my_uploads()')).toEqual([]);
});

it('shows a photo to people of a room where its owner shares it', async () => {
  const [ann, ben, stranger] = await people(db, 'Ann', 'Ben', 'Stray');
  const circle = await room(db, 'friends', [ann, ben]);
  const photo = `${ann.id}/1.jpg`;
  const show = (path: string) => ann.ask('update profiles set photo_path = $1', [path]);
  // Both photos are uploaded and shown in turn, so the profile ends up pointing to the second. The
  // first still exists but must no longer be visible to Ben.
  for (const path of [`${ann.id}/0.jpg`, photo]) {
    await upload(ann, 'avatars', path);
    await show(path);
  }
  expect([await seen(ben, 'avatars'), await seen(stranger, 'avatars')]).toEqual([[photo], []]); // not the earlier one
  await ann.ask('update memberships set share_photo = false where constellation_id = $1', [circle.id]);
  expect(await seen(ben, 'avatars')).toEqual([]);
  await upload(ann, 'stickers', `${ann.id}/1.webp`);
  expect([await seen(ann, 'stickers'), await seen(ben, 'stickers')]).toEqual([[`${ann.id}/1.webp`], []]);
});

it('names files that no message needs, but spares young ones', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const { path } = await send(ann, circle);
  const [old, young, still] = ['old.mp4', 'young.mp4', 'old.mp4.thumb.jpg'].map(
    (name) => `${circle.id}/${ann.id}/${name}`,
  );
  for (const name of [old, young, still, `${path}.thumb.jpg`]) await upload(ann, 'media', name ?? '');
  // Makes every file but the young one eight days old, including the sent photo and its thumbnail.
  // Those two are then spared because a message needs them, and the young one only because of its
  // age.
  await db.query(`update storage.objects set created_at = now() - interval '8 days' where name <> $1`, [young]);
  expect(await ann.ask('select path from my_orphan_uploads() order by path')).toEqual([{ path: old }, { path: still }]);
  expect(await ben.ask('select * from my_orphan_uploads()')).toEqual([]);
});

it('keeps a file for as long as another message shows it', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const { path, id } = await send(ann, circle);
  const [second] = await ann.ask<{ id: string }>(
    `insert into messages (constellation_id, sender_member_id, kind, media_path) values ($1, $2, 'photo', $3) returning id`,
    [circle.id, circle.member[ann.id], path],
  );
  // Returns the path the deletion gave back, together with the files now waiting to be erased, so
  // that both can be compared at each step.
  const erase = async (message: string | undefined) => {
    const [answer] = await ann.ask('select delete_message_for_everyone($1) as path', [message]);
    return [answer?.path, await ann.ask('select path from my_erased_media()')];
  };
  // The second message still shows the file, so the first deletion names no path. Only the last
  // one frees it.
  expect(await erase(id)).toEqual([null, []]);
  expect(await erase(second?.id)).toEqual([path, [{ path }]]);
});

it('finds the files of moments, rooms and people that are gone', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const pair = await room(db, 'direct', [ann, ben]);
  // Sorted here because the paths begin with random ids; the expected lists are sorted the same
  // way.
  const dead = async () =>
    (await asService(db)<{ path: string }>('select path from dead_files()')).map(({ path }) => path).toSorted();
  const told = await send(ann, circle);
  const lost = await send(ben, pair);
  const kept = await send(ben, circle);
  const moment = randomUUID();
  const shown = `${circle.id}/${ben.id}/${moment}.jpg`;
  await upload(ben, 'moments', shown);
  const post = () =>
    ben.ask(`select post_moment($1, $2, 'photo', null, $3, null, $4::uuid[])`, [
      moment,
      circle.id,
      shown,
      [circle.member[ann.id]],
    ]);
  await post();
  await upload(ann, 'avatars', `${ann.id}/1.jpg`);
  // Forgets what earlier tests left behind, so that the list starts out empty.
  await db.query('delete from private.gone_files');
  expect(await dead()).toEqual([]);
  // Puts the end of every moment two days in the past and lets the sweep act on it, instead of
  // waiting.
  const end = async () => {
    await db.query(`update sparks set expires_at = now() - interval '2 days'`);
    await asService(db)('select sweep()');
  };
  await end();
  expect(await dead()).toEqual([shown]);
  // Posting the same id again succeeds and makes the file needed once more, so it leaves the list.
  await post(); // a phone that was away for days, and never heard that it had worked
  expect(await dead()).toEqual([]);
  await end();
  await ann.ask('select delete_my_account()');
  // Ann's own message file and avatar go with her account. Ben's file in the direct room goes too,
  // as that room ends with her, while `kept` stays because its room still has Ben.
  expect(await dead()).toEqual([told.path, lost.path, shown, `${ann.id}/1.jpg`].toSorted());
  await db.transaction(async (tx) => {
    await tx.query(`select set_config('storage.allow_delete_query', 'true', true)`);
    await tx.query('delete from storage.objects where name <> $1', [kept.path]);
  });
  expect(await dead()).toEqual([]);
  // What was on its way arrives all the same.
  const late = `${ann.id}/late.jpg`;
  // Inserted with full rights, past the row rules, as an upload that was accepted before the
  // account went. It must be found although the person is gone.
  await db.query(`insert into storage.objects (bucket_id, name) values ('avatars', $1)`, [late]);
  expect(await dead()).toEqual([late]);
  await db.transaction(async (tx) => {
    await tx.query(`select set_config('storage.allow_delete_query', 'true', true)`);
    await tx.query('delete from storage.objects where name = $1', [late]);
  });
  await db.query(`update private.gone_files set gone_at = now() - interval '25 hours'`);
  // This call has to come before the next check: once the entries are 25 hours old, the table is
  // empty after it.
  expect(await dead()).toEqual([]);
  expect((await db.query('select from private.gone_files')).rows).toEqual([]);
  // The refusal cannot rest on `private.gone_files`, which was just found empty.
  expect(await refusalOf(upload(ann, 'avatars', late))).toContain('row-level security');
});

it('lets nobody put another file where others have seen one', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const { path, id } = await send(ann, circle);
  const again = () => refusalOf(upload(ann, 'media', path));
  expect(await again()).toContain('duplicate'); // by which a phone knows that its first try had worked
  await ben.ask(`insert into reports (reporter_id, reason, message_id) values ($1, 'threat', $2)`, [ben.id, id]);
  await remove(ann, path);
  // The answer changes from 'duplicate' to a refusal by the row rules: removing the file does not
  // free its name while the message stands. Deleting the message, below, does not free it either.
  expect(await again()).toContain('row-level security');
  await ann.ask('select delete_message_for_everyone($1)', [id]);
  expect(await again()).toContain('row-level security');
});

it('gives an upload a day to become a moment', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const [posted, late, young] = [randomUUID(), randomUUID(), randomUUID()];
  const file = (id: string) => `${circle.id}/${ann.id}/${id}.jpg`;
  for (const id of [posted, late, young]) await upload(ann, 'moments', file(id));
  await ann.ask(`select post_moment($1, $2, 'photo', null, $3, null, $4::uuid[])`, [
    posted,
    circle.id,
    file(posted),
    [circle.member[ben.id]],
  ]);
  // Two uploads are now over a day old, but one of them became a moment. The third has no moment
  // and is still within its day, so only `late` is due.
  await db.query(`update storage.objects set created_at = now() - interval '25 hours' where name = any ($1)`, [
    [posted, late].map(file),
  ]);
  // Limited to one bucket because other tests may have left files in the rest.
  expect(await asService(db)(`select path from dead_files() where bucket = 'moments'`)).toEqual([{ path: file(late) }]);
});
