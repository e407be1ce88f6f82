import type { Message } from '@/backend/models/message';
import { microsOf } from '@/backend/models/time';
import type { UnreadRow } from '@/backend/models/unread';

export type Counts = ReadonlyMap<string, UnreadRow>;

/** What is known of a user's unread messages. Steps answer another state, or the same one when nothing has changed. */
export type UnreadState = {
  owner: string;
  /** The backend's last answer, by room and in its order. */
  server: Counts;
  /** By id, the messages that were heard of since, and that an answer has yet to count. */
  held: ReadonlyMap<string, { roomId: string; seq: number }>;
  /** Ids that are never counted again, newest last. */
  absorbed: readonly string[];
  /** When each room was read here; infinite until the backend knows. */
  reads: ReadonlyMap<string, number>;
  /** Counts what happened here, so that an answer which was asked for before can be told from one after it. */
  clock: number;
};

/** More than arrive between two answers. */
const MOST_ABSORBED = 500;

export const emptyUnread = (owner: string): UnreadState => ({
  owner,
  server: new Map(),
  held: new Map(),
  absorbed: [],
  reads: new Map(),
  clock: 0,
});

/** What screens read: each room's row with its count as it is now. */
export const viewOf = ({ server, held, reads }: UnreadState): Counts =>
  new Map(
    [...server].map(([roomId, row]) => {
      const heard = [...held.values()].filter((message) => message.roomId === roomId).length;
      const unread = (reads.has(roomId) ? 0 : row.unread) + heard;
      return [roomId, unread === row.unread ? row : { ...row, unread }];
    }),
  );

type Heard = Pick<Message, 'id' | 'constellationId' | 'senderUserId' | 'createdAt' | 'deletedAt' | 'countdown'>;

/** Counts a new message. One of the user's own says that they have read the room. */
export function noteMessage(state: UnreadState, message: Heard): UnreadState {
  const { id, constellationId: roomId, senderUserId, createdAt } = message;
  const row = state.server.get(roomId);
  if (!row || state.held.has(id) || state.absorbed.includes(id)) return state;
  const seq = state.clock + 1;
  if (senderUserId === state.owner) {
    const held = new Map([...state.held].filter(([, other]) => other.roomId !== roomId));
    const absorbed = absorb(state, [id]);
    return { ...state, held, absorbed, reads: new Map(state.reads).set(roomId, seq), clock: seq };
  }
  if (!senderUserId || message.deletedAt || message.countdown) return state;
  if (isCovered(createdAt, id, row.lastAt, row.lastId) || isCovered(createdAt, id, row.readUptoAt)) return state;
  return { ...state, held: new Map(state.held).set(id, { roomId, seq }), clock: seq };
}

export const noteDeleted = (state: UnreadState, messageId: string): UnreadState =>
  state.held.has(messageId) ? settle(state, (id) => id === messageId) : state;

/** The user has read a room, which the backend doesn't know yet. */
export function noteRead(state: UnreadState, roomId: string): UnreadState {
  const settled = settle(state, (_id, message) => message.roomId === roomId);
  return { ...settled, reads: new Map(state.reads).set(roomId, Infinity), clock: state.clock + 1 };
}

/** Now it does: the next answer that is asked for counts again. */
export function noteReadSettled(state: UnreadState, roomId: string): UnreadState {
  if (!state.reads.has(roomId)) return state;
  const clock = state.clock + 1;
  return { ...state, reads: new Map(state.reads).set(roomId, clock), clock };
}

/** Takes an answer in. What happened here after it was asked for, at `since`, still stands. */
export function applyAnswer(state: UnreadState, since: number, server: Counts): UnreadState {
  const settled = settle(state, (_id, { roomId, seq }) => seq <= since || !server.has(roomId));
  const reads = [...state.reads].filter(([roomId, seq]) => seq > since && server.has(roomId));
  return { ...settled, server, reads: new Map(reads) };
}

type IsSettled = (id: string, message: { roomId: string; seq: number }) => boolean;

/** Counts those of the held messages no longer. */
function settle(state: UnreadState, isSettled: IsSettled): UnreadState {
  const settled = [...state.held].filter(([id, message]) => isSettled(id, message)).map(([id]) => id);
  const held = new Map([...state.held].filter(([id]) => !settled.includes(id)));
  return { ...state, held, absorbed: absorb(state, settled) };
}

const absorb = ({ absorbed }: UnreadState, ids: readonly string[]): readonly string[] =>
  [...absorbed, ...ids].slice(-MOST_ABSORBED);

/** Whether a message was written at or before a mark. Of the mark's own moment, one without an id covers nothing. */
function isCovered(at: string, id: string, markAt: string | null, markId?: string | null): boolean {
  if (!markAt) return false;
  const [time, mark] = [micros(at), micros(markAt)];
  if (time !== mark) return time < mark;
  return Boolean(markId) && id.toLowerCase() <= String(markId).toLowerCase();
}

/** A time that can't be read comes before every other. */
function micros(time: string): number {
  const at = microsOf(time);
  return Number.isNaN(at) ? -Infinity : at;
}
