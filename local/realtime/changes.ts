import { setImmediate as othersFirst, setTimeout as pause } from 'node:timers/promises';
import type { Role } from '../database/caller';
import type { Database } from '../database/database';
import type { Channel } from './channel';
import { hears, openFeed, type Feed, type Wish } from './feeds';
import type { ChangeNote } from './notes';
import { isSamePerson } from './person';
import { askPolicies, type Delivery, type Listener } from './policies';
import { createTables, type Table } from './tables';
import { tellingOf } from './telling';

export type Changes = ReturnType<typeof createChanges>;

/** Changes that are checked together when many come at once. */
const BATCH = 500;
/** Changes that may wait. Whoever has missed more is better off reading anew. */
const MOST_WAITING = 50_000;
/** What a client may have before it, in bytes, until the next batch waits a little for it. */
const MUCH_UNREAD = 1024 * 1024;

/** `lost` tells that some changes will never be told. */
export function createChanges(db: Database, lost: (error: unknown) => void) {
  const tables = createTables(db);
  const feeds = new Map<Channel, Feed[]>();
  const waiting: { note: ChangeNote; at: string }[] = [];
  let delivering = false;

  /** In the order of the commits, so one batch after the other. */
  async function deliver() {
    delivering = true;
    while (waiting.length > 0) {
      const batch = waiting.splice(0, BATCH);
      try {
        const known = await tables.all();
        const deliveries = batch.flatMap(({ note, at }): Delivery[] => {
          const table = known.get(note.table);
          const listeners = table ? listenersOf(table, note) : [];
          return table && listeners.length > 0 ? [{ note, table, at, listeners, refused: new Set() }] : [];
        });
        await askPolicies(db, deliveries);
        deliveries.forEach(send);
      } catch (error) {
        lost(error);
      }
      await othersFirst(); // the embedded database answers without ever letting go, and what was sent has to leave
      for (let turn = 0; turn < 20 && isBehind(); turn++) await pause(5); // one who never reads holds nobody up for long
    }
    delivering = false;
  }

  const isBehind = () => [...feeds.keys()].some((channel) => channel.unread() > MUCH_UNREAD);

  function listenersOf(table: Table, note: ChangeNote) {
    const listeners: Listener[] = [];
    for (const [channel, own] of feeds) {
      const ids = own.filter((feed) => hears(feed, table, note)).map(({ id }) => id);
      if (ids.length > 0) listeners.push({ channel, person: channel.person, ids });
    }
    return listeners;
  }

  function send({ note, table, at, listeners, refused }: Delivery) {
    const told = new Map<Role, string>();
    for (const { channel, person, ids } of listeners) {
      // Meanwhile the channel may have been closed, or have passed to somebody else.
      if (refused.has(person.token) || !feeds.has(channel) || !isSamePerson(person, channel.person)) continue;
      const data = told.get(person.role) ?? JSON.stringify(tellingOf(note, table, at, person.role));
      told.set(person.role, data);
      const head = JSON.stringify([channel.joinRef, null, channel.topic, 'postgres_changes']).slice(0, -1);
      channel.send(`${head},{"ids":${JSON.stringify(ids)},"data":${data}}]`);
    }
  }

  return {
    /** Sees to it that the published tables announce their changes. */
    start: async () => void (await tables.all()),
    forgetTables: tables.forget,
    /** Opens everything that a channel asks for, or nothing. */
    async open(channel: Channel, wishes: readonly { id: number; wish: Wish }[]) {
      const opened: Feed[] = [];
      for (const { id, wish } of wishes) opened.push(await openFeed(db, tables, channel, id, wish));
      feeds.set(channel, opened);
    },
    close: (channel: Channel) => feeds.delete(channel),
    hear(note: ChangeNote) {
      if (feeds.size === 0) return;
      waiting.push({ note, at: new Date().toISOString() });
      if (waiting.length > MOST_WAITING) {
        waiting.length = 0;
        lost(new Error('Too many at once'));
      }
      if (!delivering) void deliver();
    },
  };
}
