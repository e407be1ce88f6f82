/*
 * Ties together the three ways into realtime: WebSocket connections, broadcasts over HTTP and
 * notes from the database. Notes are sorted by kind and go to the broadcasts or the changes, which
 * the connections reach through one shared exchange. The set of open connections is what the
 * regular check, a loss of notes and the stop work through. Whatever `start` sets going leaves an
 * undo step behind, and `stop` runs these.
 */
import { WebSocketServer } from 'ws';
import type { Call } from '../http';
import { turnAway } from '../server';
import type { Ground, Service } from '../service';
import { createBroadcasts } from './broadcasts';
import { createChanges } from './changes';
import { serveConnection, type Connection } from './connection';
import { hearNotes, type Note } from './notes';
import { relayFromHttp } from './relayFromHttp';

/**
 * In bytes, 3,145,728 in all; `ws` closes a connection that sends a longer message.
 */
const LONGEST_MESSAGE = 3 * 1024 * 1024;
const CHECK_MS = 1000;
const CLEAR_MS = 60 * 60 * 1000;
const FAULTS = { malformed: 'Invalid token', forged: 'Invalid token', expired: 'Token has expired' };

export function createRealtime(ground: Ground, now = Date.now): Service {
  const { db, log } = ground;
  const broadcasts = createBroadcasts(db);
  // `startOver` uses `changes` and `connections`, which are not assigned yet at this point, so it
  // must not be called before this setup is through.
  const changes = createChanges(db, startOver);
  const server = new WebSocketServer({ noServer: true, maxPayload: LONGEST_MESSAGE });
  const connections = new Set<Connection>();
  const release: (() => unknown)[] = [];
  // One counter serves all connections, so no two of them get the same id from this service; the
  // first is 1.
  let lastId = 0;
  const exchange = { broadcasts, changes, now, nextId: () => ++lastId };

  function hear(note: Note) {
    if (note.kind === 'message') broadcasts.deliver(note.topic, note.private, note.event, note.payload);
    else if (note.kind === 'change') changes.hear(note);
    else changes.forgetTables();
  }

  /** Clients read anew once they are back, so nobody goes on without what was lost. */
  function startOver(error?: unknown) {
    log('realtime: changes were lost, so the clients have to connect again', error);
    changes.forgetTables(); // the news of a changed schema may be among it
    for (const connection of connections) connection.end();
  }

  function every(ms: number, work: () => void) {
    const timer = setInterval(work, ms);
    release.push(() => clearInterval(timer));
  }

  /** What was sent is never read again. The embedded database does not tidy up after itself, hence the vacuum. */
  async function clearMessages() {
    await db.query(`delete from realtime.messages where inserted_at < now() - interval '1 hour'`);
    await db.query(`delete from realtime.long_notes where announced_at < now() - interval '1 hour'`);
    // Postgres refuses a vacuum inside a transaction block, so it is sent apart from the
    // deletions.
    await db.exec('vacuum realtime.messages, realtime.long_notes');
  }

  return {
    async start() {
      await changes.start();
      // A failure here fails the start, whereas the hourly run further down only logs it.
      await clearMessages();
      release.push(await hearNotes(db, hear, startOver));
      every(CHECK_MS, () => connections.forEach((connection) => connection.check()));
      every(CLEAR_MS, () => void clearMessages().catch((error: unknown) => log('realtime: old messages stay', error)));
    },
    async stop() {
      for (const connection of connections) connection.end();
      // `splice` empties the list while handing it over, so a second stop undoes nothing twice.
      // Listening ends first, then the timers, in the order they were added.
      for (const undo of release.splice(0)) await undo();
    },
    upgrade(request, socket, head) {
      // The base only makes a relative address parseable; nothing but the path and the query is
      // used.
      const { pathname, searchParams } = new URL(request.url ?? '/', 'http://local');
      if (!pathname.endsWith('/websocket')) return turnAway(socket, 404, 'There is no WebSocket at this address.');
      // `vsn=2.0.0` passes; `1.0.0` or no version at all is turned away with 400.
      if (!searchParams.get('vsn')?.startsWith('2.'))
        return turnAway(socket, 400, 'Only protocol 2.0.0 is spoken here.');
      // Browsers can't set headers of their own on a WebSocket, so the key may stand in the
      // address, which wins over the header.
      const key = searchParams.get('apikey') ?? String(request.headers.apikey);
      server.handleUpgrade(request, socket, head, (client) => {
        const connection = serveConnection(client, key, ground, exchange);
        connections.add(connection);
        client.on('close', () => connections.delete(connection));
      });
    },
    handle: (call: Call) => relayFromHttp(call, broadcasts),
    badToken: (fault) => ({ status: 401, body: { message: FAULTS[fault] } }),
  };
}
