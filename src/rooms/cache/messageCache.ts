import { inTime } from '@/backend/client/inTime';
import { report, reported } from '@/backend/client/report';
import { currentOwner } from '@/backend/data/owner';
import type { Message } from '@/backend/models/message';
import { microsOf } from '@/backend/models/time';
import { openDatabase, renewDatabase } from '@/platform/kept/database';
import type { Database } from '@/platform/kept/database.types';
import { createListeners } from '@/listeners';
import { createTurns } from '@/turns';
import type { CachedReaction } from './messageCache.types';
import { CACHE_PER_ROOM, cacheWindow, keepable, packMessage, unpackMessage } from './storedMessage';

/*
 * What the phone remembers of chats, so that they show before the backend has answered. Nothing here fails: where the
 * database does not open, or a call goes wrong, it is as if nothing were kept. Lists go into statements as JSON, because
 * each statement costs a way to another thread and back.
 */

const FILE = 'velmora-cache.db';
const SCHEMA = `
  create table if not exists cached_messages_v1 (
    owner text not null,
    room_id text not null,
    id text not null,
    sort_key integer not null,
    sender_user_id text,
    body text not null,
    primary key (owner, room_id, id)
  );
  create index if not exists cached_messages_room on cached_messages_v1 (owner, room_id, sort_key);
  create table if not exists cached_reactions_v1 (
    owner text not null,
    room_id text not null,
    message_id text not null,
    user_id text not null,
    emoji text not null,
    created_at text not null,
    primary key (owner, room_id, message_id, user_id)
  );
  create table if not exists cached_lists (
    owner text not null,
    name text not null,
    body text not null,
    saved_at integer not null,
    primary key (owner, name)
  );
`;

const WIPE_PATIENCE_MS = 3000;
/** As SQLite words it. No later call would fare better with such a file. */
const DAMAGE = /disk I\/O error|malformed|not a database/;

const departures = createListeners<[messageIds: readonly string[]]>();

/**
 * Hears of messages that the user can't read any more, to clear away what belongs to them: they have expired, or their
 * room was left, or their sender blocked.
 */
export const onGone = departures.add;

const inTurn = createTurns();
/** Shared by all calls, from the first one until the account goes. */
let opening: Promise<void> | null = null;
let database: Database | null = null;

async function open() {
  try {
    const db = await openDatabase(FILE);
    await db.exec(SCHEMA).catch(async (error: unknown) => {
      await renewDatabase(FILE); // all of it can be read from the backend again
      throw error;
    });
    database = db;
    void dropExpired();
  } catch (error) {
    report(error, 'cache.open');
  }
}

/** Runs one call after the other. Once another person is here, nothing is read or stored for the last one. */
const run = <T>(owner: string, where: string, otherwise: T, work: (db: Database) => Promise<T>): Promise<T> =>
  inTurn(async () => {
    if (owner !== currentOwner()) return otherwise;
    await (opening ??= open());
    if (!database) return otherwise;
    try {
      return await work(database);
    } catch (error) {
      if (owner !== currentOwner()) return otherwise; // a sign-out closes the database under its calls
      report(error, where);
      if (DAMAGE.test(String(error))) {
        await renewDatabase(FILE);
        opening = database = null; // the next call opens a new one
      }
      return otherwise;
    }
  });

/** The same for several statements, of which all count or none. */
const change = (owner: string, where: string, work: (db: Database) => Promise<unknown>): Promise<void> =>
  run(owner, where, undefined, (db) => db.transaction(async () => void (await work(db))));

type Stored = { id: string; body: string };

/** A room's messages, oldest first. */
export const readCachedThread = (owner: string, roomId: string): Promise<Message[]> =>
  run(owner, 'cache.read', [], async (db) => {
    const rows = await db.all<Stored>(
      'select id, body from cached_messages_v1 where owner = ? and room_id = ? order by sort_key, id',
      [owner, roomId],
    );
    const messages = cacheWindow(rows.map(({ body }) => unpackMessage(body)).filter((message) => message !== null));
    const shown = new Set(messages.map(({ id }) => id));
    const gone = rows.filter(({ id }) => !shown.has(id)).map(({ id }) => id);
    if (gone.length > 0) await deleteMessages(db, IN_ROOM, [owner, roomId, JSON.stringify(gone)]);
    return messages;
  });

export const replaceCachedThread = (owner: string, roomId: string, messages: readonly Message[]): Promise<void> =>
  change(owner, 'cache.replace', async (db) => {
    await db.run('delete from cached_messages_v1 where owner = ? and room_id = ?', [owner, roomId]);
    await writeMessages(db, owner, roomId, cacheWindow(messages));
  });

/** Adds messages to what is kept of a room, or puts them in the place of their older copies. */
export async function upsertCachedMessages(owner: string, roomId: string, messages: readonly Message[]): Promise<void> {
  if (messages.length === 0) return;
  await change(owner, 'cache.upsert', async (db) => {
    const expired = messages.filter((message) => !keepable(message)).map(({ id }) => id);
    if (expired.length > 0) await deleteMessages(db, IN_ROOM, [owner, roomId, JSON.stringify(expired)]);
    await writeMessages(db, owner, roomId, cacheWindow(messages));
    await db.run(
      `delete from cached_messages_v1 where owner = ?1 and room_id = ?2 and id not in (
        select id from cached_messages_v1 where owner = ?1 and room_id = ?2 order by sort_key desc, id desc limit ?3
      )`,
      [owner, roomId, CACHE_PER_ROOM],
    );
  });
}

/** Adds a message that the phone has just sent. If it is there already, that copy tells more than the answer of a send. */
export const addCachedMessage = (owner: string, roomId: string, message: Message): Promise<void> =>
  change(owner, 'cache.add', (db) => writeMessages(db, owner, roomId, cacheWindow([message]), 'ignore'));

const IN_ROOM = 'owner = ? and room_id = ? and id in (select value from json_each(?))';

/** Deletes messages that the user can't read any more. */
async function deleteMessages(db: Database, which: string, values: readonly string[]) {
  const gone = await db.all<{ id: string }>(`delete from cached_messages_v1 where ${which} returning id`, values);
  if (gone.length > 0) departures.tell(gone.map(({ id }) => id));
}

async function writeMessages(
  db: Database,
  owner: string,
  roomId: string,
  messages: readonly Message[],
  ifThere: 'replace' | 'ignore' = 'replace',
) {
  const rows = messages.map((message) => ({
    id: message.id,
    at: microsOf(message.createdAt) || 0,
    sender: message.senderUserId,
    body: packMessage(message),
  }));
  await db.run(
    `insert or ${ifThere} into cached_messages_v1 (owner, room_id, id, sort_key, sender_user_id, body)
      select ?, ?, value ->> 'id', value ->> 'at', value ->> 'sender', value ->> 'body' from json_each(?)`,
    [owner, roomId, JSON.stringify(rows)],
  );
}

/** Deletes what has expired in any room while nobody looked. */
async function dropExpired() {
  const owner = currentOwner();
  if (!owner) return;
  await change(owner, 'cache.expire', async (db) => {
    const rows = await db.all<Stored>(`select id, body from cached_messages_v1 where body like '%"expiresAt":"%'`);
    const expired = rows.filter(({ body }) => !keepable(unpackMessage(body) ?? {})).map(({ id }) => id);
    await deleteMessages(db, 'id in (select value from json_each(?))', [JSON.stringify(expired)]);
    await db.run('delete from cached_reactions_v1 where message_id not in (select id from cached_messages_v1)');
  });
}

/** Forgets what somebody has written and how they have reacted, and the reactions to what they wrote. */
export const dropCachedSender = (owner: string, senderUserId: string): Promise<void> =>
  change(owner, 'cache.dropSender', async (db) => {
    await db.run(
      `delete from cached_reactions_v1 where owner = ?1 and (user_id = ?2 or message_id in (
        select id from cached_messages_v1 where owner = ?1 and sender_user_id = ?2
      ))`,
      [owner, senderUserId],
    );
    await deleteMessages(db, 'owner = ? and sender_user_id = ?', [owner, senderUserId]);
  });

/** The names of the lists of a room's people, and of how they last were. What ends with a room's id goes with the room. */
export const peopleOf = (roomId: string): string => `people:${roomId}`;
export const ledgerOf = (roomId: string): string => `ledger:${roomId}`;

/** Forgets every other room. */
export const keepOnlyRooms = (owner: string, roomIds: readonly string[]): Promise<void> =>
  change(owner, 'cache.keepRooms', async (db) => {
    const others = 'not in (select value from json_each(?))';
    const kept = JSON.stringify(roomIds);
    await deleteMessages(db, `owner = ? and room_id ${others}`, [owner, kept]);
    await db.run(`delete from cached_reactions_v1 where owner = ? and room_id ${others}`, [owner, kept]);
    const room = `substr(name, instr(name, ':') + 1)`;
    await db.run(`delete from cached_lists where owner = ? and name like '%:%' and ${room} ${others}`, [owner, kept]);
  });

/** The reactions to those of a room's messages that are kept. */
export const readCachedReactions = (owner: string, roomId: string): Promise<CachedReaction[]> =>
  run(owner, 'cache.readReactions', [], (db) =>
    db.all<CachedReaction>(
      `select message_id as messageId, user_id as userId, emoji, created_at as createdAt from cached_reactions_v1
        where owner = ?1 and room_id = ?2 and message_id in (
          select id from cached_messages_v1 where owner = ?1 and room_id = ?2
        )`,
      [owner, roomId],
    ),
  );

/** Puts the reactions in the place of all that were kept for these messages, and forgets those of messages that went. */
export async function saveCachedReactions(
  owner: string,
  roomId: string,
  messageIds: readonly string[],
  reactions: readonly CachedReaction[],
): Promise<void> {
  if (messageIds.length === 0) return;
  await change(owner, 'cache.saveReactions', async (db) => {
    await db.run(
      `delete from cached_reactions_v1 where owner = ?1 and room_id = ?2 and (
        message_id in (select value from json_each(?3)) or message_id not in (
          select id from cached_messages_v1 where owner = ?1 and room_id = ?2
        ))`,
      [owner, roomId, JSON.stringify(messageIds)],
    );
    await db.run(
      `insert or replace into cached_reactions_v1 (owner, room_id, message_id, user_id, emoji, created_at)
        select ?1, ?2, value ->> 'messageId', value ->> 'userId', value ->> 'emoji', value ->> 'createdAt'
        from json_each(?3) where value ->> 'messageId' in (
          select id from cached_messages_v1 where owner = ?1 and room_id = ?2
        )`,
      [owner, roomId, JSON.stringify(reactions.filter(({ emoji }) => emoji))],
    );
  });
}

/** A list as it was stored, perhaps by another version of the app; null when there is none. */
export const readCachedList = (owner: string, name: string): Promise<unknown> =>
  run<unknown>(owner, 'cache.readList', null, async (db) => {
    const sql = 'select body from cached_lists where owner = ? and name = ?';
    const row = await db.get<{ body: string }>(sql, [owner, name]);
    try {
      return row && JSON.parse(row.body);
    } catch {
      return null;
    }
  });

export const saveCachedList = (owner: string, name: string, value: unknown): Promise<void> =>
  run(owner, 'cache.saveList', undefined, async (db) => {
    const sql = 'insert or replace into cached_lists (owner, name, body, saved_at) values (?, ?, ?, ?)';
    await db.run(sql, [owner, name, JSON.stringify(value), Date.now()]);
  });

/** Empties the database and lets go of it. Its file goes with the account's other databases; this holds if it can't. */
export async function wipeLocalCache(): Promise<void> {
  const held = database;
  opening = database = null;
  const empty = 'delete from cached_messages_v1; delete from cached_reactions_v1; delete from cached_lists';
  if (held) await inTime(held.exec(empty), WIPE_PATIENCE_MS).catch(reported('cache.wipe'));
}
