import type { Flare } from '@/backend/models/checkIns';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';
import type { CallPlan } from '@/calls/callPlan';
import type { RoomReceipt } from '@/rooms/receipt';
import type { RoomPerson } from '@/rooms/room';
import { dayBreaks, dayLabel } from '@/rooms/unread/dayLabels';
import { bubbleRuns } from '../bubbleRuns';
import { senderOf } from '../sender';
import { JOINS_RUN, type ThreadRow } from '../threadRow';
import { drawsReadBy, drawsTicks, readByLine, readersOf, type Tick, tickFor } from '../ticks';
import { isFromMe, messageRow } from './messageRow';
import { pendingRow } from './pendingRow';

/** Who has read the user's newest message in a circle. */
export type ReadByMark = { line: string; readers: readonly RoomPerson[] };

export type MessageLine = {
  key: string;
  message: Message;
  row: ThreadRow;
  sender: RoomPerson | undefined;
  isMine: boolean;
  /** The user has deleted it for themselves. */
  isHidden: boolean;
  /** The day that begins with it. */
  day: string | null;
  /** The first of several that stand together. */
  first: boolean;
  /** How far one of the user's own has come. */
  tick: Tick | null;
  readBy: ReadByMark | null;
};

export type PendingLine = { key: string; item: ChatOutboxItem; row: ThreadRow; day: string | null; first: boolean };
export type Line = MessageLine | PendingLine;

export type Chat = {
  messages: readonly Message[];
  outbox: readonly ChatOutboxItem[];
  people: readonly RoomPerson[];
  receipts: readonly RoomReceipt[];
  me: string | null;
  roomKind: string | undefined;
  isAdmin: boolean;
  hidden: readonly string[];
  /** Addresses by storage path. */
  signed: ReadonlyMap<string, string | null>;
  flares: readonly Flare[];
  plans: readonly CallPlan[];
  /** Any time of the present day. */
  today: Date;
};

const byId = <Item extends { id: string }>(items: readonly Item[]) => new Map(items.map((item) => [item.id, item]));

/**
 * Makes a chat's lines. One whose message and surroundings are as before is the same object again, so that an arrival
 * draws only what it changes.
 */
export function createLines() {
  const rows = new WeakMap<object, { from: readonly unknown[]; row: ThreadRow }>();
  let before = new Map<string, Line>();

  /** The row of a message or an unsent one, made anew only when something that goes into it has changed. */
  function rowOf(of: object, from: readonly unknown[], make: () => ThreadRow): ThreadRow {
    const kept = rows.get(of);
    if (kept && isSame(kept.from, from)) return kept.row;
    const row = make();
    rows.set(of, { from, row });
    return row;
  }

  return function linesOf(chat: Chat): Line[] {
    const { messages, people, me, signed, isAdmin, outbox, today } = chat;
    const [known, flares, hidden] = [byId(messages), byId(chat.flares), new Set(chat.hidden)];
    const plans = new Map(chat.plans.map((plan) => [plan.cardMessageId, plan]));
    const days = dayBreaks(
      messages.map(({ call, createdAt }) => call?.startedAt ?? createdAt),
      today,
    );
    const drawn = messages.map((message) => {
      const quoted = message.replyTo ? known.get(message.replyTo) : undefined;
      const flare = message.flareId ? flares.get(message.flareId) : undefined;
      const plan = plans.get(message.id);
      const address = signed.get((message.kind === 'video' ? message.thumbPath : message.mediaPath) ?? '');
      const row = rowOf(message, [people, me, quoted, flare, plan, address, isAdmin], () =>
        messageRow(message, { people, me, signed, quoted, flare, plan, isAdmin }),
      );
      return { message, row, isHidden: hidden.has(message.id) };
    });
    const runs = bubbleRuns(
      drawn.map(({ message, row, isHidden }, index) => ({
        sender: message.senderMemberId,
        at: message.createdAt,
        joins: JOINS_RUN.has(row.kind) && !isHidden,
        newDay: days[index] !== null,
      })),
    );
    const readBy = readByMark(chat, hidden);
    const lines: Line[] = drawn.map(({ message, row, isHidden }, index) => {
      const sender = senderOf(message, people);
      const isMine = isFromMe(message, sender, me);
      const hasTick = isMine && !message.deletedAt && drawsTicks(chat.roomKind);
      return {
        key: message.id,
        message,
        row,
        sender,
        isMine,
        isHidden,
        day: days[index] ?? null,
        first: runs[index]?.first ?? true,
        tick: hasTick ? tickFor(message, chat.receipts) : null,
        readBy: readBy?.id === message.id ? readBy.mark : null,
      };
    });

    const newest = lines.at(-1);
    const isToday = messages.length > 0 && dayLabel(dateOf(messages.at(-1)), today) === 'Today';
    const follows = isToday && newest !== undefined && 'message' in newest && newest.isMine && !newest.isHidden;
    outbox.forEach((item, index) => {
      const quoted = item.replyTo ? known.get(item.replyTo) : undefined;
      lines.push({
        key: `out-${item.localId}`,
        item,
        row: rowOf(item, [people, quoted], () => pendingRow(item, quoted, people)),
        day: index === 0 && !isToday ? 'Today' : null,
        first: index === 0 && !(follows && JOINS_RUN.has(newest.row.kind)),
      });
    });

    const kept = lines.map((line) => sameLine(before.get(line.key), line));
    before = new Map(kept.map((line) => [line.key, line]));
    return kept;
  };
}

const dateOf = (message: Message | undefined) => new Date(timeOf(message?.call?.startedAt ?? message?.createdAt));

const isSame = (a: readonly unknown[], b: readonly unknown[]): boolean => a.every((value, index) => value === b[index]);

const sameLine = (before: Line | undefined, line: Line): Line =>
  before && isSame(Object.values(before), Object.values(line)) ? before : line;

/** Only circles show who has read, and only under the user's newest message. */
function readByMark({ messages, people, receipts, me, roomKind }: Chat, hidden: ReadonlySet<string>) {
  if (!drawsReadBy(roomKind)) return null;
  const newest = messages.findLast((message) => isFromMe(message, senderOf(message, people), me));
  if (!newest || newest.deletedAt) return null;
  const personOf = (userId: string) => people.find((person) => person.userId === userId);
  const line = readByLine(newest, receipts, (userId) => personOf(userId)?.name);
  if (line === null || hidden.has(newest.id)) return null;
  const readers = readersOf(newest, receipts)
    .map(personOf)
    .filter((person) => person !== undefined && !person.isSelf);
  return { id: newest.id, mark: { line, readers: readers as RoomPerson[] } };
}
