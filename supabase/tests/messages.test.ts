/*
 * Checks against a Postgres database what people in a room can send, see, count and erase:
 * messages, reactions, receipts, media, stickers and the order of it all. The tests share one
 * database but make their own people and rooms, and mostly look through a person's `ask`, so the
 * results depend on who asks. `say` writes a message, `bodies` and `unread` read the room back,
 * and `age` moves a message into the past instead of waiting. `db.query` and `db.exec` go past
 * people's rights to prepare rows or see what is really stored. The last two tests need a database
 * with several connections and return early otherwise.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { asCaller, type Caller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

type Sent = { id: string; created_at: string };

/** Sends as the phone does, and reads the row back. */
async function say(from: Person, { id, member }: TestRoom, what: string | Record<string, unknown>): Promise<Sent> {
  const content = typeof what === 'string' ? { body: what } : what;
  // `content` is spread last, so a test can override the sender or add columns that a phone may
  // not write. For somebody outside the room `member` has no entry: the column is still listed,
  // but JSON drops the undefined value, and it arrives as null.
  const row = { constellation_id: id, sender_member_id: member[from.id], ...content };
  const columns = Object.keys(row);
  const sent = await from.ask<Sent>(
    `insert into messages (${columns}) select ${columns} from json_populate_record(null::messages, $1)
     returning id, constellation_id, sender_member_id, kind, body, media_path, reply_to, created_at`,
    [JSON.stringify(row)],
  );
  return sent[0] as Sent;
}
const bodies = async (of: Person, { id }: TestRoom) => {
  // Messages are ordered by time and then by id, so that two with the same time keep a fixed
  // order.
  const rows = await of.ask<{ body: string }>(
    'select body from messages where constellation_id = $1 order by created_at, id',
    [id],
  );
  return rows.map(({ body }) => body);
};
const unread = async (of: Person, { id }: TestRoom) =>
  (await of.ask<{ unread: number }>('select unread from my_unread_rooms() where room_id = $1', [id]))[0]?.unread;
/**
 * Adds only the rows that describe the files, without any content.
 */
const store = (...paths: string[]) =>
  db.query(`insert into storage.objects (bucket_id, name) select 'media', unnest($1::text[])`, [paths]);
const files = (of: Person) => of.ask('select name from storage.objects');
/** Lets time pass over a message and the room around it. */
const age = async (id: string, by: string) => {
  // The memberships move back too, because people don't see what was sent before they joined. The
  // shift adds up: ageing two messages of one room by 47 and 49 hours puts the joining 96 hours
  // back.
  await db.query(
    `update memberships set joined_at = joined_at - $2::interval where constellation_id = (select constellation_id from messages where id = $1)`,
    [id, by],
  );
  // The expiry moves along with the sending time, so the span between them stays the same. Without
  // an expiry it stays null.
  await db.query(
    'update messages set created_at = created_at - $2::interval, expires_at = expires_at - $2::interval where id = $1',
    [id, by],
  );
};

it('keeps one message of a text sent twice, readable to its sender, and drops a reply into another room', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const [here, there] = [await room(db, 'direct', [ann, ben]), await room(db, 'friends', [ann, ben])];
  const elsewhere = await say(ben, there, 'Elsewhere');
  // The sender picks the id, which is what lets the database recognise the second sending as the
  // same message.
  const message = { id: randomUUID(), body: 'Home soon', reply_to: elsewhere.id };
  await say(ann, here, message);
  // 23505 is the code for a broken unique constraint. A sender can take it to mean that the
  // message has already arrived.
  await expect(say(ann, here, message)).rejects.toMatchObject({ code: '23505' });
  // The reply into the other room costs only the link, not the message. `sender_user_id` is filled
  // in although `say` sends just the membership.
  expect(await ann.ask('select id, reply_to, sender_user_id from messages where id = $1', [message.id])).toEqual([
    { id: message.id, reply_to: null, sender_user_id: ann.id },
  ]);
  expect(await bodies(ben, here)).toEqual(['Home soon']);
});

it('takes only what a phone may write', async () => {
  const [ann, ben, eve] = await people(db, 'Ann', 'Ben', 'Eve');
  const circle = await room(db, 'friends', [ann, ben]);
  // Media must lie under the room's id and then the sender's own. The video has a proper path, so
  // it is Ben's folder in the thumbnail alone that must stop it. Eve isn't in the room and borrows
  // Ann's membership.
  const refused: [Person, Record<string, unknown>][] = [
    [ann, { kind: 'system', body: 'Ben left.' }],
    [ann, { sender_member_id: circle.member[ben.id] }],
    [ann, { created_at: '2020-01-01' }],
    [ann, { call_outcome: 'missed' }],
    [ann, { invite_state: 'open' }],
    [ann, { sender_user_id: ben.id }],
    [ann, { kind: 'photo', media_path: `${circle.id}/${ben.id}/1.jpg` }],
    [
      ann,
      { kind: 'video', media_path: `${circle.id}/${ann.id}/1.mp4`, media_thumb_path: `${circle.id}/${ben.id}/1.jpg` },
    ],
    [eve, { sender_member_id: circle.member[ann.id], body: 'Hello' }],
  ];
  // 42501 is Postgres's code for a lack of rights, whether a column privilege or a policy is the
  // cause.
  for (const [who, row] of refused) await expect(say(who, circle, row)).rejects.toMatchObject({ code: '42501' });
  await expect(ann.ask(`update messages set body = 'x'`)).rejects.toMatchObject({ code: '42501' });
  expect(await bodies(ann, circle)).toEqual([]);
});

it('takes no row that would weigh on everybody who reads it', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const long = 'x'.repeat(100_000);
  // The path starts with the right folders, so only its length is wrong. That is why 23514, a
  // failed check, is expected here and not 42501.
  const path = `${circle.id}/${ann.id}/${long}`;
  for (const row of [{ media_peaks: JSON.stringify([long]) }, { media_path: path }])
    await expect(say(ann, circle, { kind: 'voice', ...row })).rejects.toMatchObject({ code: '23514' });
  await expect(ann.ask('update profiles set photo_path = $1', [`${ann.id}/${long}`])).rejects.toMatchObject({
    code: '23514',
  });
  const days =
    'insert into notification_prefs (user_id, quiet_days) values ($1, array_fill(1::smallint, array[100000]))';
  await expect(ann.ask(days, [ann.id])).rejects.toMatchObject({ code: '23514' });
});

it('keeps two people apart while one blocks the other, and for ever what was written meanwhile', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const reactions = async (of: Person) => (await of.ask('select user_id from message_reactions')).length;
  await say(ann, circle, 'a1');
  const fromBen = await say(ben, circle, 'b1');
  const fromCleo = await say(cleo, circle, 'c1');
  await ben.ask('select set_reaction($1, $2)', [fromCleo.id, '👍']);
  await cleo.ask('select set_reaction($1, $2)', [fromBen.id, '👍']);
  await ann.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ann.id, ben.id]);
  await say(ann, circle, 'a2');
  await say(ben, circle, 'b2');
  // The block works both ways and reaches back: Ann loses b1 and Ben loses a1, though both were
  // sent before it. Cleo still sees everything.
  expect(await Promise.all([ann, ben, cleo].map((one) => bodies(one, circle)))).toEqual([
    ['a1', 'c1', 'a2'],
    ['b1', 'c1', 'b2'],
    ['a1', 'b1', 'c1', 'a2', 'b2'],
  ]);
  // One's own messages don't count. Ann and Ben each have only c1 to read, while Cleo has a1, b1,
  // a2 and b2.
  expect(await Promise.all([ann, ben, cleo].map((one) => unread(one, circle)))).toEqual([1, 1, 4]);
  // Ann sees neither reaction: one is Ben's, and the other, though Cleo's, is on Ben's hidden
  // message. Ben sees both.
  expect([await reactions(ann), await reactions(ben)]).toEqual([0, 2]);
  expect(await refusalOf(ann.ask('select set_reaction($1, $2)', [fromBen.id, '👍']))).toBe('not_allowed');
  await ann.ask('delete from blocks where blocked_id = $1', [ben.id]);
  // After the block is lifted the older messages return, but b2 stays hidden from Ann and a2 from
  // Ben.
  expect(await bodies(ann, circle)).toEqual(['a1', 'b1', 'c1', 'a2']);
  expect(await bodies(ben, circle)).toEqual(['a1', 'b1', 'c1', 'b2']);
});

it('shows a newcomer nothing from before', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben]);
  const old = await say(ann, circle, 'Before');
  await ben.ask('select mark_room_delivered($1)', [circle.id]);
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, cleo.id]);
  // The reaction is newer than Cleo's membership but belongs to a message from before it, so it
  // must stay hidden from her as well.
  await ben.ask('select set_reaction($1, $2)', [old.id, '👍']);
  expect([await bodies(cleo, circle), await unread(cleo, circle)]).toEqual([[], 0]);
  expect(await cleo.ask('select * from message_reactions')).toEqual([]);
  expect(await refusalOf(cleo.ask('select set_reaction($1, $2)', [old.id, '👍']))).toBe('not_allowed');
  // The pair compares time first and id second, which settles messages with equal times. Two rows
  // come back for a room of three, and neither may lag behind the old message, although only Ben
  // marked anything as delivered.
  const reached = await ann.ask<{ reached: boolean }>(
    'select (delivered_at, delivered_id) >= ($2, $3) as reached from room_receipts($1)',
    [circle.id, old.created_at, old.id],
  );
  expect(reached).toEqual([{ reached: true }, { reached: true }]);
});

it('counts for whoever comes back only what they see', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const own = await say(ben, circle, 'See you');
  await say(ann, circle, 'While you were gone');
  await ben.ask('select leave_constellation($1)', [circle.id]);
  await db.query('select private.enter_room($1, $2, true, true, true, true)', [circle.id, ben.id]);
  // Ben's read mark stops at his own message, which is older than Ann's. Ann's comes after the
  // mark but is hidden from him since he came back, so it must not count as unread.
  await ben.ask('select mark_room_read($1, $2)', [circle.id, own.id]);
  expect([await bodies(ben, circle), await unread(ben, circle)]).toEqual([['See you'], 0]);
  await say(ann, circle, 'Welcome back');
  expect(await unread(ben, circle)).toBe(1);
});

it('deletes for everyone what one sent less than 48 hours ago', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const path = `${circle.id}/${ann.id}/beach.mp4`;
  const video = { kind: 'video', body: 'Look', media_path: path, media_thumb_path: `${path}.thumb.jpg`, media_ms: 900 };
  const erase = (by: Person, { id }: Sent) => by.ask('select delete_message_for_everyone($1) as path', [id]);
  const [early, late] = [await say(ann, circle, video), await say(ann, circle, 'Too late')];
  // 47 and 49 hours lie on either side of the limit of 48.
  await age(early.id, '47 hours');
  await age(late.id, '49 hours');
  await store(path, `${path}.thumb.jpg`);
  expect(await files(ben)).toHaveLength(2);
  expect(await refusalOf(erase(ben, early))).toBe('not_allowed');
  expect(await refusalOf(erase(ann, late))).toBe('too_late_to_delete');
  expect(await erase(ann, early)).toEqual([{ path }]);
  // Erasing again is no error, but there is no path left to hand out.
  expect(await erase(ann, early)).toEqual([{ path: null }]);
  // The row remains as an empty marker with `deleted_at` set, so `there` is false while its
  // content is gone.
  expect(
    await ben.ask(
      'select body, media_path, media_thumb_path, media_ms, deleted_at is null as there from messages where id = $1',
      [early.id],
    ),
  ).toEqual([{ body: null, media_path: null, media_thumb_path: null, media_ms: null, there: false }]);
  expect(await files(ben)).toEqual([]);
  // Lists the files that are still stored after their message was erased, the thumbnail included,
  // so that their owner can remove them.
  const erased = () => ann.ask('select path from my_erased_media() order by 1');
  expect(await erased()).toEqual([{ path }, { path: `${path}.thumb.jpg` }]);
  // The replica role switches off ordinary triggers for this direct delete. It must be set back in
  // the same call, or later statements on this connection would run without triggers too.
  await db.exec(
    `set session_replication_role = replica; delete from storage.objects; set session_replication_role = origin`,
  );
  expect(await erased()).toEqual([]);
});

it('lets messages disappear at their time, without anybody sweeping', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben]);
  const set = (by: Person, seconds: number | null) => by.ask('select set_disappearing($1, $2)', [circle.id, seconds]);
  expect(await refusalOf(set(ben, 86400))).toBe('admins_change_this');
  expect(await refusalOf(set(cleo, 86400))).toBe('not_allowed');
  const stays = await say(ann, circle, 'Stays');
  await set(ann, 86400);
  // Setting the same time again must not add a second line to the chat.
  await set(ann, 86400);
  const path = `${circle.id}/${ann.id}/note.m4a`;
  const goes = await say(ann, circle, { kind: 'voice', body: 'Goes', media_path: path });
  await set(ann, null);
  const lines = ['Ann set messages to disappear after 24 hours.', 'Ann turned off disappearing messages.'];
  // Turning the setting off doesn't spare what was sent while it was on: 'Goes' keeps its expiry.
  expect(await bodies(ben, circle)).toEqual(['Stays', lines[0], 'Goes', lines[1]]);
  // Counts 'Stays' and 'Goes'. The two lines about the setting don't count as unread.
  expect(await unread(ben, circle)).toBe(2);
  await ben.ask('insert into message_stars (user_id, message_id, constellation_id) values ($1, $2, $3)', [
    ben.id,
    goes.id,
    circle.id,
  ]);
  await store(path);
  expect(await files(ben)).toHaveLength(1);
  await age(stays.id, '25 hours');
  // 'Goes' had 24 hours and is now 25 hours old, so it must be hidden before any sweep has run.
  // 'Stays' is just as old but was sent without an expiry.
  await age(goes.id, '25 hours');
  expect(await bodies(ben, circle)).toEqual(['Stays', ...lines]);
  expect([await unread(ben, circle), await files(ben)]).toEqual([1, []]);
  expect(await ben.ask('select s.message_id from message_stars s join messages m on m.id = s.message_id')).toEqual([]);
  expect(await ann.ask('select path from my_erased_media()')).toEqual([{ path }]);
  // The second sweep finds its work done and must change nothing.
  await db.exec('select private.sweep_messages(); select private.sweep_messages()');
  // Read past people's rights, the table holds 'Stays' and the two lines, so the sweep has really
  // removed 'Goes'. Its file must stay on Ann's list all the same, or nobody would know to delete
  // it.
  expect((await db.query('select body from messages where constellation_id = $1', [circle.id])).rows).toHaveLength(3);
  expect(await ann.ask('select path from my_erased_media()')).toEqual([{ path }]);
});

it('gives every change of a reaction a later time, and tells the author of the message', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const message = await say(ann, circle, 'Cake at four');
  const times: string[] = [];
  // Null takes the reaction back. The row must survive that with an empty emoji and a new time, as
  // the check below finds it.
  for (const emoji of ['❤️', '👍', null, '👍']) {
    await ben.ask('select set_reaction($1, $2)', [message.id, emoji]);
    const [row] = await ann.ask<Sent>('select emoji, created_at from message_reactions');
    expect(row).toMatchObject({ emoji });
    times.push(row?.created_at ?? '');
  }
  // Holds only for strictly rising times: the set drops equal ones, and sorting would move any
  // that ran backwards.
  expect(times).toEqual([...new Set(times)].sort());
  await ann.ask('select set_reaction($1, $2)', [message.id, '❤️']);
  // Refused are the empty text, plain letters, markup, an emoji with a trailing space and a run of
  // 17 emoji.
  for (const text of ['', 'ok', '<b>', '👍 ', '👍'.repeat(17)]) {
    await expect(ben.ask('select set_reaction($1, $2)', [message.id, text])).rejects.toMatchObject({ code: '23514' });
  }
  // Both names are in the filter so that a notice caused by Ann's reaction to her own message
  // would show up as well.
  const { rows } = await db.query(
    `select user_id, data ->> 'line' as line from private.push_outbox where kind = 'reaction' and from_user = any ($1)`,
    [[ann.id, ben.id]],
  );
  expect(rows).toEqual([{ user_id: ann.id, line: 'reacted ❤️' }]); // and not of each change of mind
});

it('keeps 120 stickers for a person, and says when the tray is full', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const add = (of: Person) =>
    of.ask<{ path: string }>(
      `insert into sticker_tray (id, shape, label, bytes) values (gen_random_uuid(), 'circle', 'Cat', 2048)
       returning id, path, shape, label, created_at`,
    );
  // Fills the tray to one below the limit in a single statement, so the next sticker is number 120
  // and the one after it is refused.
  await db.query(
    `insert into sticker_tray (id, user_id, shape, bytes) select gen_random_uuid(), $1, 'square', 1 from generate_series(1, 119)`,
    [ann.id],
  );
  // The path wasn't sent with the row; it comes back built from the owner's id and a uuid.
  expect((await add(ann))[0]?.path).toMatch(new RegExp(`^${ann.id}/[0-9a-f-]{36}\\.webp$`));
  await expect(add(ann)).rejects.toMatchObject({ code: '42501' });
  expect(await add(ben)).toHaveLength(1);
  expect(await ben.ask('select id from sticker_tray')).toHaveLength(1);
});

it('reads a long chat in the order of its index, and call lines by room', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const [here, there] = [await room(db, 'direct', [ann, ben]), await room(db, 'friends', [ben, ann])];
  // Writes 10,000 messages into each of the two rooms, a second apart and without triggers. Every
  // twentieth is a missed call, which makes 500 per room. `analyze` gives the planner current
  // statistics; without them its choice of index would mean little.
  await db.exec(`set session_replication_role = replica;
    insert into messages (constellation_id, body, created_at, call_outcome)
      select c, 'Hello', now() + n * interval '1 second', case when n % 20 = 0 then 'missed' end
      from generate_series(1, 10000) n, unnest(array['${here.id}', '${there.id}']::uuid[]) c;
    set session_replication_role = origin;
    analyze messages`);
  // Explains the query as Ann, so the conditions of the policies are part of the plan.
  const plan = async (rest: string) => {
    const rows = await ann.ask(`explain select id, body from messages where ${rest}`);
    return rows.flatMap((row) => Object.values(row)).join('\n');
  };
  const since = `constellation_id = '${here.id}' and created_at >= now() + interval '1 hour' order by created_at, id`;
  for (const page of [
    `constellation_id = '${here.id}' order by created_at desc, id desc limit 1000`,
    `${since} limit 200`,
  ]) {
    // The plan must start with the limit, use `messages_thread` and contain no sort. The index
    // then delivers the rows in order, and reading can stop after one page instead of going
    // through the whole room.
    expect(await plan(page)).toMatch(/^Limit[^\n]*\n(?!.*Sort).*messages_thread/s);
  }
  // The rooms have to appear as `= ANY` in the index condition itself, on the line below the
  // index. A plan that walks the index and filters by room afterwards doesn't match.
  expect(await plan('call_outcome is not null order by call_started_at desc, id desc limit 30')).toMatch(
    /messages_calls.*\n *Index Cond: .* = ANY/,
  );
});

it('gives the later commit the later time, also to whoever holds the room', async () => {
  if (db.kind !== 'server') return; // takes two connections
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  const caller = (who: Person): Caller => ({ role: 'authenticated', claims: { sub: who.id } });
  const line = `insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3)`;
  let second: Promise<unknown> = Promise.resolve();
  await asCaller(db, caller(ann), async (tx) => {
    await tx.query(line, [circle.id, circle.member[ann.id], 'first']);
    // Started but not awaited: Ben's message may have to wait for Ann's transaction, and awaiting
    // it in here would then block both for good.
    second = say(ben, circle, 'second');
    // Gives Ben's statement time to reach the database before Ann writes again. 'still first' is
    // written after his began but commits before it, so it must also sort before it.
    await pause(100);
    await tx.query(line, [circle.id, circle.member[ann.id], 'still first']);
  });
  await second;
  await db.transaction(async (tx) => {
    // This time the transaction holds the room's row itself and writes only after 'fourth' has
    // started. 'third' commits first and must get the earlier time.
    await tx.query('select from constellations where id = $1 for update', [circle.id]);
    second = say(ben, circle, 'fourth');
    await pause(100);
    await tx.query(line, [circle.id, circle.member[ann.id], 'third']);
  });
  await second;
  expect(await bodies(ann, circle)).toEqual(['first', 'still first', 'second', 'third', 'fourth']);
});

it('takes nothing from somebody who leaves in the same moment', async () => {
  if (db.kind !== 'server') return;
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const circle = await room(db, 'friends', [ann, ben]);
  let late: Promise<unknown> = Promise.resolve();
  await db.transaction(async (tx) => {
    await tx.query('select private.exit_room($1, $2)', [circle.id, ben.id]);
    // Ben's message starts while his exit isn't committed yet, so other connections still see him
    // as a member. `refusalOf` is attached at once, so the failure is caught even though it is
    // awaited only after the transaction.
    late = refusalOf(say(ben, circle, 'Wait'));
    await pause(100);
  });
  // The exit wins: the message is judged by the membership as it is after the commit, and nothing
  // is stored.
  expect([await late, await bodies(ann, circle)]).toEqual([expect.stringContaining('row-level security'), []]);
});
