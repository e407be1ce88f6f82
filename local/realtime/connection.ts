/*
 * Serves one client's socket: frames become messages in a queue, and a single loop answers them in
 * order, so that a joining, a renewal and a leaving never overlap. A joined channel is held in the
 * map here and registered with the broadcasts and the changes, and has to leave all three
 * together. Everything sent to the client passes one function that watches how much is unread.
 * Nothing here runs on a timer, so expired tokens and silent clients are found when the owner
 * calls `check`.
 */
import type { RawData, WebSocket } from 'ws';
import { isSqlError } from '../database/database';
import type { Ground } from '../service';
import type { Broadcasts } from './broadcasts';
import type { Changes } from './changes';
import type { Channel } from './channel';
import { FeedFault, wishOf } from './feeds';
import { asObject, BrokenFrame, frame, readFrame, type Message } from './frames';
import { personOf } from './person';

export type Connection = ReturnType<typeof serveConnection>;
type Exchange = { broadcasts: Broadcasts; changes: Changes; nextId(): number; now(): number };

/** A client sends a heartbeat every 25 seconds; one that says nothing for this long has vanished. */
const SILENCE_MS = 60_000;
/** What may wait for a client that does not read, in bytes. */
const MOST_UNREAD = 16 * 1024 * 1024;
/** Messages of one client that may wait here before its socket is left unread for a while. */
const MOST_WAITING = 200;

/** One client's socket: its channels, and what it says, one message after the other. */
export function serveConnection(socket: WebSocket, key: string, { secret, log }: Ground, exchange: Exchange) {
  const { broadcasts, changes, now } = exchange;
  const channels = new Map<string, Channel>();
  const waiting: Message[] = [];
  let answering = false;
  // Counted from the connection on, so a client that never says a word runs out of time as well.
  let heardAt = now();

  function send(data: string | Buffer) {
    if (socket.readyState !== socket.OPEN) return;
    // The size is looked at before sending, so a single frame may still exceed the limit. A polite
    // close would have to queue behind the data that nobody reads.
    if (socket.bufferedAmount > MOST_UNREAD) return socket.terminate();
    socket.send(data);
  }

  const reply = ({ joinRef, ref, topic }: Message, status: 'ok' | 'error', response: object = {}) =>
    send(frame(joinRef, ref, topic, 'phx_reply', { status, response }));

  const tell = ({ joinRef, topic, name }: Channel, extension: string, status: 'ok' | 'error', message: string) =>
    send(frame(joinRef, null, topic, 'system', { extension, status, message, channel: name }));

  // Also works for a channel that isn't in the map yet, which `join` needs when the socket closes
  // while feeds are being opened.
  function forget(channel: Channel) {
    channels.delete(channel.topic);
    broadcasts.remove(channel);
    changes.close(channel);
  }

  function close(channel: Channel, reason?: string) {
    // Removed first, so that nothing more is delivered after the client hears of the closing.
    forget(channel);
    if (reason) tell(channel, 'system', 'error', reason);
    send(frame(channel.joinRef, channel.joinRef, channel.topic, 'phx_close', {}));
  }

  async function join(message: Message) {
    const { topic, joinRef, payload } = message;
    const former = channels.get(topic);
    // The former place is given up before the new request is examined, so a refused joining leaves
    // the client without the topic.
    if (former) close(former);
    const name = /^realtime:(.+)$/s.exec(topic)?.[1];
    if (!name) return reply(message, 'error', { reason: 'TopicNameRequired: You must provide a topic name' });
    // A token in the message goes before the key of the connection. A string in place of a person
    // is the reason for refusing.
    const person = personOf(typeof payload.access_token === 'string' ? payload.access_token : key, secret, now());
    if (typeof person === 'string') return reply(message, 'error', { reason: person });

    const config = asObject(payload.config);
    const { self, ack } = asObject(config.broadcast);
    const isPrivate = config.private === true;
    // Policies are asked for private channels alone; on a public one everybody may listen and
    // send.
    const rights = isPrivate ? await broadcasts.rights(person, name) : { mayReceive: true, maySend: true };
    if (!rights.mayReceive) return reply(message, 'error', { reason: refusalOf(name) });
    const channel: Channel = {
      topic,
      name,
      joinRef,
      person,
      isPrivate,
      maySend: rights.maySend,
      hearsItself: self === true,
      wantsReceipts: ack === true,
      send,
      unread: () => socket.bufferedAmount,
    };

    const asked = Array.isArray(config.postgres_changes) ? config.postgres_changes.map(asObject) : [];
    // The id comes last, so that it replaces one the client may have put into its wish. The reply
    // hands these ids back, and later changes name them.
    const feeds = asked.map((wish) => ({ ...wish, id: exchange.nextId() }));
    const fault = await openFeeds(channel, feeds);
    // The socket may have closed during the waiting. Its close handler has then run without seeing
    // this channel, and the feeds just opened would stay behind.
    if (socket.readyState !== socket.OPEN) return forget(channel);
    channels.set(topic, channel);
    broadcasts.add(channel);
    reply(message, 'ok', { postgres_changes: feeds });
    if (fault) tell(channel, 'postgres_changes', 'error', fault);
    else if (feeds.length > 0) tell(channel, 'postgres_changes', 'ok', 'Subscribed to PostgreSQL');
  }

  /** A channel is joined even when its feeds can't be opened; the client is told why. */
  async function openFeeds(channel: Channel, feeds: readonly ({ id: number } & Record<string, unknown>)[]) {
    if (feeds.length === 0) return null;
    try {
      await changes.open(
        channel,
        feeds.map((feed) => ({ id: feed.id, wish: wishOf(feed) })),
      );
      return null;
    } catch (error) {
      if (error instanceof FeedFault) return error.message;
      // Ends in an error reply from `answerAll`. The channel isn't in the map yet, and
      // `changes.open` registers feeds only after all of them opened, so nothing is left over.
      throw error;
    }
  }

  // A renewal that succeeds gets no reply, and the same token again changes nothing.
  async function renew(channel: Channel, token: unknown) {
    if (typeof token !== 'string' || token === channel.person.token) return;
    const person = personOf(token, secret, now());
    if (typeof person === 'string') return close(channel, person);
    if (channel.isPrivate) {
      const { mayReceive, maySend } = await broadcasts.rights(person, channel.name);
      if (!mayReceive) return close(channel, refusalOf(channel.name));
      channel.maySend = maySend;
    }
    // Replaced only once the new rights are known. Changes that were checked for the former person
    // compare the two before sending, and are dropped if they differ.
    channel.person = person;
  }

  function broadcast(message: Message, channel: Channel) {
    const { event, payload } = message.payload;
    if (typeof event !== 'string') return reply(message, 'error', { reason: 'a broadcast needs an event' });
    if (!channel.maySend) return; // dropped without a word, as on a hosted project
    // The sender's channel is passed along to be left out, unless it asked to hear itself.
    broadcasts.deliver(channel.name, channel.isPrivate, event, payload, channel.hearsItself ? undefined : channel);
    if (channel.wantsReceipts) reply(message, 'ok');
  }

  async function answer(message: Message) {
    const { topic, event, joinRef, payload } = message;
    if (topic === 'phoenix' && event === 'heartbeat') return reply(message, 'ok');
    if (event === 'phx_join') return join(message);
    const channel = channels.get(topic);
    // Handled before the check for a missing channel, so leaving a topic that was never joined is
    // answered with `ok` too.
    if (event === 'phx_leave') {
      reply(message, 'ok');
      // A client that leaves and joins anew may name the former joining.
      if (channel && (joinRef === null || joinRef === channel.joinRef)) close(channel);
      return;
    }
    if (!channel) return reply(message, 'error', { reason: 'unmatched topic' });
    if (event === 'broadcast') return broadcast(message, channel);
    if (event === 'access_token') return renew(channel, payload.access_token);
    reply(message, 'error', { reason: `unknown event ${event}` });
  }

  async function answerAll() {
    answering = true;
    // The queue is read anew each round, so messages that arrive during an answer are taken up by
    // this same loop. Nothing waits between finding it empty and clearing `answering`, so none is
    // stranded.
    for (let message = waiting.shift(); message; message = waiting.shift()) {
      try {
        await answer(message);
      } catch (error) {
        // The client learns the text of SQL errors and broken frames, such as a binary broadcast
        // whose event exceeds 255 bytes. Other errors go to the log, and the client sees only
        // `UnknownError`.
        const isTheirs = isSqlError(error) || error instanceof BrokenFrame;
        if (!isTheirs) log('realtime: a message failed', error);
        reply(message, 'error', { reason: isTheirs ? error.message : 'UnknownError' });
      }
      // Reading starts again when the queue is empty, not as soon as it falls below the limit, so
      // the socket doesn't flip with every message.
      if (socket.isPaused && waiting.length === 0) socket.resume();
    }
    answering = false;
  }

  socket.on('message', (data: RawData, isBinary) => {
    heardAt = now();
    try {
      waiting.push(readFrame(data as Buffer, isBinary));
    } catch (error) {
      socket.close(1007, error instanceof BrokenFrame ? error.message : 'broken frame');
      return;
    }
    if (waiting.length > MOST_WAITING) socket.pause();
    if (!answering) void answerAll();
  });
  socket.on('error', () => socket.terminate()); // too long a message, or a cut line
  socket.on('close', () => {
    // Empties the same array that the loop reads, so the loop stops after the message it is at.
    waiting.length = 0;
    for (const channel of channels.values()) forget(channel);
  });

  return {
    /** Ends what has run out: tokens, and the patience with a silent client. */
    check() {
      if (now() - heardAt > SILENCE_MS) return socket.terminate();
      for (const channel of channels.values()) {
        // `expires` is in seconds and the clock in milliseconds: 1,000 is over once the clock
        // shows 1,000,000.
        if (channel.person.expires * 1000 <= now()) close(channel, 'Token has expired');
      }
    },
    end() {
      socket.close(1001, 'going away');
      // Doesn't wait for the client to answer the closing.
      socket.terminate();
    },
  };
}

const refusalOf = (name: string) =>
  `Unauthorized: You do not have permissions to read from this Channel topic: ${name}`;
