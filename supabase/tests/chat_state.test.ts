import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { freshDatabase, people, refusalOf, room, type Person, type TestRoom } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

/** A message as the server writes it, in the past when it says so. */
async function line(from: Person, { id, member }: TestRoom, row: Record<string, unknown> = {}): Promise<string> {
  const full = { constellation_id: id, sender_member_id: member[from.id], body: 'Hello', ...row };
  const columns = Object.keys(full);
  const { rows } = await db.query<{ id: string }>(
    `insert into messages (${columns}) select ${columns} from json_populate_record(null::messages, $1) returning id`,
    [JSON.stringify(full)],
  );
  return rows[0]?.id ?? '';
}
type Unread = { unread: number; last_body: string; last_mine: boolean; badge: string };
const summary = async (of: Person, { id }: TestRoom) =>
  (await of.ask<Unread>('select * from my_unread_rooms() where room_id = $1', [id]))[0] as Unread;

it('counts what others wrote after the read mark, which never goes back', async () => {
  const [ann, ben] = await people(db, 'Ann', 'Ben');
  const chat = await room(db, 'direct', [ann, ben]);
  const read = (message: string) => ben.ask('select mark_room_read($1, $2)', [chat.id, message]);
  const first = await line(ann, chat);
  const second = await line(ann, chat, { kind: 'gif', body: null });
  expect(await summary(ben, chat)).toMatchObject({ unread: 2, last_body: 'GIF', last_mine: false, badge: 'chats' });
  await read(second);
  await read(first);
  expect(await summary(ben, chat)).toMatchObject({ unread: 0 });
  await read(await line(ann, await room(db, 'friends', [ann, ben]))); // of another room
  await line(ann, chat, { deleted_at: '2020-01-01' });
  await line(ann, chat, { kind: 'system' });
  await line(ben, chat);
  const third = await line(ann, chat);
  expect(await summary(ben, chat)).toMatchObject({ unread: 1 });
  await db.query('update messages set expires_at = now() where id = $1', [third]);
  expect(await summary(ben, chat)).toMatchObject({ unread: 0, last_mine: true });
  await line(ann, chat);
  await ben.ask('select clear_chat($1)', [chat.id]);
  expect(await summary(ben, chat)).toMatchObject({ unread: 0, last_body: null });
  await line(ann, chat);
  expect(await summary(ben, chat)).toMatchObject({ unread: 1, last_body: 'Hello' });
  await ben.ask('select clear_chat($1)', [chat.id]);
  expect(await summary(ben, chat)).toMatchObject({ unread: 0, last_body: null });
  expect(await summary(ann, chat)).toMatchObject({ unread: 1, last_body: 'Hello' });
});

it('counts a missed call for those who were called', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const call = { kind: 'system', sender_member_id: null, sender_user_id: ann.id, call_people: [ann.id, ben.id] };
  await line(ann, circle, { ...call, call_outcome: 'missed' });
  await line(ann, circle, { ...call, call_outcome: 'missed', call_cancelled: true });
  await line(ann, circle, { ...call, call_outcome: 'completed' });
  const counts = await Promise.all([ann, ben, cleo].map((one) => summary(one, circle)));
  expect(counts.map(({ unread }) => unread)).toEqual([0, 1, 0]);
});

it('tells how far each member got, and who has read it only while both let others know', async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const receipts = async (of: Person) =>
    (await of.ask('select * from room_receipts($1)', [circle.id])).map((row) => [
      row.user_id,
      row.delivered_id,
      row.read_id,
    ]);
  const [first, second] = [await line(ann, circle), await line(ann, circle)];
  await ben.ask('select mark_room_read($1, $2)', [circle.id, first]);
  await cleo.ask('select mark_delivered_everywhere()');
  await ben.ask('select mark_room_delivered($1)', [circle.id]);
  await ben.ask('select mark_room_delivered($1, $2)', [circle.id, first]);
  const none = '00000000-0000-0000-0000-000000000000';
  const all = [
    [ben.id, second, first],
    [cleo.id, second, null],
  ];
  const hidden = all.map(([who, delivered]) => [who, delivered, null]);
  expect(await receipts(ann)).toEqual(all);
  expect(await receipts(cleo)).toEqual([
    [ann.id, none, null],
    [ben.id, second, first],
  ]);
  for (const one of [ann, ben]) {
    const set = (on: boolean) => one.ask('select set_read_receipts($1) as set, my_read_receipts() as on', [on]);
    expect(await one.ask('select my_read_receipts() as on')).toEqual([{ on: true }]);
    await set(false);
    expect(await receipts(ann)).toEqual(hidden);
    expect(await set(true)).toMatchObject([{ set: true }]);
    expect(await receipts(ann)).toEqual(all);
  }
});

it('keeps the choices of a chat for each member, and lets nobody else near', async () => {
  const [ann, ben, eve] = await people(db, 'Ann', 'Ben', 'Eve');
  const chat = await room(db, 'couple', [ann, ben]);
  const message = await line(ann, chat);
  await ben.ask('select set_chat_muted($1, true)', [chat.id]);
  const [cleared] = await ben.ask('select clear_chat($1) as cleared_before', [chat.id]);
  await ben.ask('select set_chat_muted($1, true)', [chat.id]);
  expect(await ben.ask('select muted, cleared_before from chat_prefs')).toEqual([{ muted: true, ...cleared }]);
  expect(await ann.ask('select * from chat_prefs')).toEqual([]);
  const calls = [
    'mark_room_read($1, $2)',
    'mark_room_delivered($1, $2)',
    'set_chat_muted($1, true), $2::text',
    'clear_chat($1), $2::text',
    'set_disappearing($1, 86400), $2::text',
    'set_reaction($2), $1::text',
    'delete_message_for_everyone($2), $1::text',
  ];
  for (const call of calls) {
    expect([call, await refusalOf(eve.ask(`select ${call}`, [chat.id, message]))]).toEqual([call, 'not_allowed']);
  }
  expect(await eve.ask('select * from room_receipts($1)', [chat.id])).toEqual([]);
  const star = 'insert into message_stars (user_id, message_id, constellation_id) values ($1, $2, $3)';
  await expect(eve.ask(star, [eve.id, message, chat.id])).rejects.toMatchObject({ code: '42501' });
  await ben.ask(star, [ben.id, message, chat.id]);
  await expect(ben.ask(star, [ben.id, message, chat.id])).rejects.toMatchObject({ code: '23505' });
  expect(await ann.ask('select * from message_stars')).toEqual([]);
});

it("moves no mark between two who are apart, and names for ever what the other won't see", async () => {
  const [ann, ben, cleo] = await people(db, 'Ann', 'Ben', 'Cleo');
  const circle = await room(db, 'friends', [ann, ben, cleo]);
  const say = async (by: Person, body: string) =>
    (
      await by.ask<{ id: string }>(
        'insert into messages (constellation_id, sender_member_id, body) values ($1, $2, $3) returning id',
        [circle.id, circle.member[by.id], body],
      )
    )[0]?.id;
  const read = (by: Person, message: string | undefined) =>
    by.ask('select mark_room_read($1, $2)', [circle.id, message]);
  const receipts = async (of: Person) => {
    const rows = await of.ask('select user_id, read_id, withheld from room_receipts($1)', [circle.id]);
    return Object.fromEntries(rows.map((row) => [row.user_id, [row.read_id, row.withheld]]));
  };
  const first = await say(ann, 'Before');
  for (const person of [ben, cleo]) await read(person, first);
  await ben.ask('insert into blocks (blocker_id, blocked_id) values ($1, $2)', [ben.id, ann.id]);
  const withheld = await say(ann, 'Ben will never see this');
  const last = await say(cleo, 'Later');
  for (const person of [ann, ben, cleo]) await read(person, last);
  expect(await receipts(ann)).toEqual({ [ben.id]: [first, [withheld]], [cleo.id]: [last, []] });
  expect(await receipts(ben)).toEqual({ [ann.id]: [null, []], [cleo.id]: [last, []] });
  await ben.ask('delete from blocks');
  expect(await receipts(ann)).toEqual({ [ben.id]: [last, [withheld]], [cleo.id]: [last, []] });
  expect(await receipts(ben)).toEqual({ [ann.id]: [last, []], [cleo.id]: [last, []] });
});
