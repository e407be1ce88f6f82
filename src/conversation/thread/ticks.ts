/*
 * Works out from the room's receipts how far a message has come and who has read it. Both answers
 * first leave out whoever joined after it was written, then compare each person's cursors with the
 * message. The tick is that of the slowest person, while the line of readers names those who are
 * already there.
 */
import { reached } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { microsOf } from '@/backend/models/time';
import type { RoomReceipt } from '@/rooms/receipt';

export type Tick = 'sent' | 'delivered' | 'read';

export const TICK_LABEL: Record<Tick, string> = { sent: 'Sent', delivered: 'Delivered', read: 'Read' };

type Placed = Pick<Message, 'createdAt' | 'id'>;
type Receipts = readonly RoomReceipt[];

const hasRead = (message: Placed, { read, withheld }: RoomReceipt): boolean =>
  reached(read, message) && !withheld.includes(message.id);

/**
 * A read cursor counts too, so someone without a delivery receipt who has read on doesn't hold the
 * tick back.
 */
const hasReceived = (message: Placed, { delivered, read, withheld }: RoomReceipt): boolean =>
  (reached(delivered, message) || reached(read, message)) && !withheld.includes(message.id);

/** Those who were in the room when it was written: whoever joins later can't see it. */
function presentAt(message: Placed, receipts: Receipts): Receipts {
  const written = microsOf(message.createdAt);
  // People without a join time count as present, and so does whoever joined in the same
  // microsecond.
  return receipts.filter(({ joinedAt }) => joinedAt === null || !(microsOf(joinedAt) > written));
}

/** How far a message has come with everybody whom it was for. */
export function tickFor(message: Placed, receipts: Receipts): Tick {
  const present = presentAt(message, receipts);
  // `every` is true for an empty list, so without this a message that nobody was there for would
  // show as read.
  if (present.length === 0) return 'sent';
  if (present.every((receipt) => hasRead(message, receipt))) return 'read';
  return present.every((receipt) => hasReceived(message, receipt)) ? 'delivered' : 'sent';
}

/** The user ids of those who have read it. */
export const readersOf = (message: Placed, receipts: Receipts): string[] =>
  presentAt(message, receipts)
    .filter((receipt) => hasRead(message, receipt))
    .map(({ userId }) => userId);

export function readByLine(
  message: Placed,
  receipts: Receipts,
  nameOf: (userId: string) => string | null | undefined,
): string | null {
  const readers = readersOf(message, receipts);
  if (readers.length === 0) return null;
  // One or two readers are named even when they are everybody.
  if (readers.length > 2 && readers.length === presentAt(message, receipts).length) return 'Read by everyone';
  // `||` also replaces an empty name, which `??` would let through.
  const [first, second, third] = readers.map((userId) => nameOf(userId) || 'Someone');
  if (readers.length === 1) return `Read by ${first}`;
  if (readers.length === 2) return `Read by ${first} and ${second}`;
  // A third reader is named, but from four on they are counted: five give two names and "3
  // others".
  const rest = readers.length === 3 ? third : `${readers.length - 2} others`;
  return `Read by ${first}, ${second} and ${rest}`;
}

export const drawsTicks = (roomKind: string | null | undefined): boolean => Boolean(roomKind);
export const drawsReadBy = (roomKind: string | null | undefined): boolean =>
  roomKind === 'friends' || roomKind === 'family';
