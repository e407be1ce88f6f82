import type { Database, OpenDatabase } from '@/platform/kept/database.types';
import { parsed } from './entries';
import { type LinePlace, openLine, sealLine } from './sealedLine';

/** A line of the chat. Times are in milliseconds, `ttl` in seconds. */
export type SecretLine = {
  id: string;
  who: 'me' | 'them' | 'line';
  body: string;
  at: number;
  ttl: number;
  /** Null while its timer hasn't started. */
  expiresAt: number | null;
  /** The user's own, and not out yet. */
  isUnsent?: boolean;
};

type Row = {
  id: string;
  sort_key: number;
  who: string;
  sealed: string;
  ttl: number;
  expires_at: number | null;
  is_unsent: number;
};

/** How a text was locked, under another id than its line's: for another phone it is another message. */
export type Locked = { messageId: string; envelope: string; selfKey: string };

/** A text on its way, and the partner's key that it is meant for. */
export type Unsent = { id: string; body: string; ttl: number; peerKey: string; locked: Locked | null };

export const SECRET_DATABASE = 'velmora-secret.db';

// `secret_sending_v1` is an earlier version's: whose text was on its way when the app was replaced decides about it anew.
const TABLES = `
  create table if not exists secret_lines_v1 (
    owner text not null, room_id text not null, id text not null, sort_key integer not null, who text not null,
    sealed text not null, ttl integer not null default 0, expires_at integer, primary key (owner, room_id, id));
  create index if not exists secret_lines_room on secret_lines_v1 (owner, room_id, sort_key);
  create table if not exists secret_rooms_v1 (
    owner text not null, room_id text not null, timer integer not null default 0, set_at integer not null default 0,
    primary key (owner, room_id));
  create index if not exists secret_lines_end on secret_lines_v1 (expires_at) where expires_at is not null;
  create table if not exists secret_done_v1 (
    owner text not null, room_id text not null, id text not null, primary key (owner, room_id, id)) without rowid;
  create table if not exists secret_unsent_v1 (
    owner text not null, room_id text not null, id text not null, peer_key text not null, locked text,
    primary key (owner, room_id, id));
  create table if not exists secret_sending_v1 (
    owner text not null, room_id text not null, id text not null, envelope text not null,
    primary key (owner, room_id, id));
  insert or ignore into secret_unsent_v1 select owner, room_id, id, '', null from secret_sending_v1;
  delete from secret_sending_v1;
  create trigger if not exists secret_lines_gone after delete on secret_lines_v1 when old.who = 'them' begin
    insert or ignore into secret_done_v1 values (old.owner, old.room_id, old.id);
  end;`;

/** How many lines are read at once. */
const PAGE = 200;

/** What was said, sealed on this phone: the database shows who wrote when, never what. */
export function createSecretHistory(openDatabase: OpenDatabase, report: (error: unknown, where: string) => void) {
  let opening: Promise<Database> | null = null;
  /** Texts that were opened before, by their seal: each new one would otherwise open the whole chat again. */
  const opened = new Map<string, string>();

  async function opens(): Promise<Database> {
    const database = await openDatabase(SECRET_DATABASE);
    await database.exec(TABLES);
    return database;
  }

  async function database(): Promise<Database> {
    opening ??= opens();
    try {
      return await opening;
    } catch (error) {
      opening = null;
      report(error, 'secret.open');
      throw new Error('secret_db_unavailable', { cause: error });
    }
  }

  function bodyOf(key: Uint8Array, place: LinePlace, sealed: string): string | null {
    const known = opened.get(sealed);
    if (known !== undefined) return known;
    try {
      const body = openLine(key, place, sealed);
      opened.set(sealed, body);
      return body;
    } catch {
      return null;
    }
  }

  /** Starts the timers of lines that are seen, each once. */
  async function markShown(owner: string, room: string, ids: readonly string[], now: number) {
    for (const id of ids) {
      await (
        await database()
      ).run(
        `update secret_lines_v1 set expires_at = ? + ttl * 1000
         where owner = ? and room_id = ? and id = ? and ttl > 0 and expires_at is null`,
        [now, owner, room, id],
      );
    }
  }

  return {
    /** Fails where another tab of the browser has the chat: two that lock with the same key would give it away. */
    open: async (): Promise<void> => void (await database()),

    /** Whether it was taken in before, also when its time has long run out. */
    async knows({ owner, room, id }: LinePlace): Promise<boolean> {
      const isIn = (table: string) => `select 1 from ${table} where owner = ? and room_id = ? and id = ?`;
      const found = await (
        await database()
      ).get(`${isIn('secret_lines_v1')} union all ${isIn('secret_done_v1')}`, [owner, room, id, owner, room, id]);
      return found !== null;
    },

    /** For what is taken in without a line. */
    async noteDone({ owner, room, id }: LinePlace) {
      await (await database()).run('insert or ignore into secret_done_v1 values (?, ?, ?)', [owner, room, id]);
    },

    /** One that is there already stays as it is. */
    async addLine(key: Uint8Array, nonce: Uint8Array, owner: string, room: string, line: SecretLine) {
      const sealed = sealLine(key, { owner, room, id: line.id }, line.body, nonce);
      await (
        await database()
      ).run(
        `insert into secret_lines_v1 (owner, room_id, id, sort_key, who, sealed, ttl, expires_at)
         values (?, ?, ?, ?, ?, ?, ?, ?) on conflict do nothing`,
        [owner, room, line.id, line.at, line.who, sealed, line.ttl, line.expiresAt],
      );
    },

    /** For a text that is not out yet, before its line is added, and again once it is locked. */
    async noteUnsent({ owner, room, id }: LinePlace, peerKey: string, locked: Locked | null) {
      await (
        await database()
      ).run('insert or replace into secret_unsent_v1 values (?, ?, ?, ?, ?)', [
        owner,
        room,
        id,
        peerKey,
        locked && JSON.stringify(locked),
      ]);
    },

    /** Its timer starts first: a text whose timer never did would stay for ever. */
    async noteSent({ owner, room, id }: LinePlace, now: number) {
      await markShown(owner, room, [id], now);
      await (
        await database()
      ).run('delete from secret_unsent_v1 where owner = ? and room_id = ? and id = ?', [owner, room, id]);
    },

    /** What isn't out yet, the oldest first. */
    async readUnsent(key: Uint8Array, owner: string, room: string): Promise<Unsent[]> {
      const rows = await (
        await database()
      ).all<{ id: string; sealed: string; ttl: number; peer_key: string; locked: string | null }>(
        `select id, sealed, ttl, peer_key, locked from secret_unsent_v1 join secret_lines_v1 using (owner, room_id, id)
         where owner = ? and room_id = ? order by sort_key, id`,
        [owner, room],
      );
      return rows.flatMap(({ id, sealed, ttl, peer_key, locked }) => {
        const body = bodyOf(key, { owner, room, id }, sealed);
        return body === null ? [] : { id, body, ttl, peerKey: peer_key, locked: parsed(locked) as Locked | null };
      });
    },

    /** The newest lines, the oldest of them first, or those before a line. What has expired or no longer opens goes. */
    async readLines(
      key: Uint8Array,
      owner: string,
      room: string,
      now: number,
      before?: Pick<SecretLine, 'at' | 'id'>,
    ): Promise<SecretLine[]> {
      const at = await database();
      await at.run('delete from secret_lines_v1 where expires_at <= ?', [now]);
      const rows = await at.all<Row>(
        `select id, sort_key, who, sealed, ttl, expires_at,
           (owner, room_id, id) in (select owner, room_id, id from secret_unsent_v1) as is_unsent
         from secret_lines_v1
         where owner = ? and room_id = ? and (sort_key, id) < (?, ?)
         order by sort_key desc, id desc limit ${PAGE}`,
        [owner, room, before?.at ?? Number.MAX_SAFE_INTEGER, before?.id ?? ''],
      );
      const lines: SecretLine[] = [];
      const lost: string[] = [];
      for (const { id, sort_key, who, sealed, ttl, expires_at, is_unsent } of rows.reverse()) {
        const body = bodyOf(key, { owner, room, id }, sealed);
        if (body === null) lost.push(id);
        else
          lines.push({
            id,
            who: who === 'me' || who === 'them' ? who : 'line',
            body,
            at: sort_key,
            ttl,
            expiresAt: expires_at,
            ...(is_unsent && { isUnsent: true }),
          });
      }
      for (const id of lost) {
        await at.run('delete from secret_lines_v1 where owner = ? and room_id = ? and id = ?', [owner, room, id]);
      }
      return lines;
    },

    markShown,

    /** How long texts stay, in seconds, and when that was set. */
    async readTimer(owner: string, room: string): Promise<{ timer: number; setAt: number }> {
      const row = await (
        await database()
      ).get<{ timer: number; setAt: number }>(
        'select timer, set_at as setAt from secret_rooms_v1 where owner = ? and room_id = ?',
        [owner, room],
      );
      return row ?? { timer: 0, setAt: 0 };
    },

    async saveTimer(owner: string, room: string, seconds: number, setAt: number) {
      await (
        await database()
      ).run(
        `insert into secret_rooms_v1 (owner, room_id, timer, set_at) values (?, ?, ?, ?)
         on conflict (owner, room_id) do update set timer = excluded.timer, set_at = excluded.set_at`,
        [owner, room, seconds, setAt],
      );
    },

    /** The texts that were opened are forgotten when nobody looks at the chat any more. */
    forget: () => opened.clear(),
  };
}
