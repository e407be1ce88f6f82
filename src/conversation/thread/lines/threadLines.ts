import type { Flare } from '@/backend/models/checkIns';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import type { Message } from '@/backend/models/message';
import { messageTime } from '@/backend/models/messageOrder';
import type { CallPlan } from '@/calls/callPlan';
import type { RoomReceipt } from '@/rooms/receipt';
import type { RoomPerson } from '@/rooms/room';
import { dayBreaks, dayLabel } from '@/rooms/unread/dayLabels';
import { shownPath } from '../../attach/attachmentLines';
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

/** The line of a message, unless that is gone. */
export const lineOf = (lines: readonly Line[] | null, messageId: string | null): MessageLine | undefined =>
  lines?.find((line): line is MessageLine => 'message' in line && line.message.id === messageId);

export type Chat = {
  messages: readonly Message[];
  outbox: readonly ChatOutboxItem[];
  people: readonly RoomPerson[];
  receipts: readonly RoomReceipt[];
  me: string | null;
  roomKind: string | undefined;
  isAdmin: boolean;
  /** Whom the user has blocked. */
  blocked: ReadonlySet<string>;
  hidden: readonly string[];
  /** Addresses by storage path. */
  signed: ReadonlyMap<string, string | null>;
  flares: readonly Flare[];
  plans: readonly CallPlan[];
  /** Any time of the present day. */
  today: Date;
};

type Quotes = ReturnType<typeof quotesIn>;

/** All that goes into the lines of a chat's messages besides these. */
const surroundings = ({
  people,
  receipts,
  me,
  roomKind,
  isAdmin,
  blocked,
  hidden,
  signed,
  flares,
  plans,
  today,
}: Chat) => [people, receipts, me, roomKind, isAdmin, blocked, hidden, signed, flares, plans, today.getTime()] as const;

/**
 * Makes a chat's lines. One whose message and surroundings are as before is the same object again, so that an arrival
 * draws only what it changes, and costs no more in a long chat than in a short one.
 */
export function createLines() {
  const rows = new WeakMap<object, { from: readonly unknown[]; row: ThreadRow }>();
  const known = new WeakMap<object, Line>(); // by message or unsent one
  let last: { messages: readonly Message[]; around: readonly unknown[]; lines: readonly MessageLine[] } | null = null;
  let marked: { from: readonly unknown[]; line: MessageLine } | null = null;

  /** The row of a message or an unsent one, made anew only when something that goes into it has changed. */
  function rowOf(of: object, from: readonly unknown[], make: () => ThreadRow): ThreadRow {
    const kept = rows.get(of);
    if (kept && isSame(kept.from, from)) return kept.row;
    const row = make();
    rows.set(of, { from, row });
    return row;
  }

  function sameLine<Any extends Line>(of: object, line: Any): Any {
    const before = known.get(of);
    if (before && isSame(Object.values(before), Object.values(line))) return before as Any;
    known.set(of, line);
    return line;
  }

  /** Takes over the lines up to the first message that has changed: only what stands before a line decides on it. */
  function messageLines(chat: Chat, quotedBy: Quotes): readonly MessageLine[] {
    const { messages } = chat;
    const around = surroundings(chat);
    const before = last && isSame(around, last.around) ? last : { messages: [], lines: [] };
    let changed = 0;
    while (changed < messages.length && messages[changed] === before.messages[changed]) changed++;
    const from = Math.max(0, changed - 1); // the first of the others looks different after another day or sender
    const made = changed < messages.length ? linesFrom(chat, from, quotedBy).slice(changed - from) : [];
    const lines = before.lines.slice(0, changed).concat(made);
    last = { messages, around, lines };
    return lines;
  }

  function linesFrom(chat: Chat, from: number, quotedBy: Quotes): MessageLine[] {
    const { people, me, signed, isAdmin, blocked, receipts } = chat;
    const messages = chat.messages.slice(from);
    const flares = new Map(chat.flares.map((flare) => [flare.id, flare]));
    const plans = new Map(chat.plans.map((plan) => [plan.cardMessageId, plan]));
    const hidden = new Set(chat.hidden);
    const days = dayBreaks(messages.map(dateOf), chat.today);
    const drawn = messages.map((message) => {
      const quoted = quotedBy(message);
      const flare = message.flareId ? flares.get(message.flareId) : undefined;
      const plan = plans.get(message.id);
      const address = signed.get(shownPath(message) ?? '');
      const row = rowOf(message, [people, me, quoted, flare, plan, address, isAdmin, blocked], () =>
        messageRow(message, { people, me, signed, quoted, flare, plan, isAdmin, blocked }),
      );
      return { message, row, isHidden: hidden.has(message.id) };
    });
    const runs = bubbleRuns(
      drawn.map(({ message, row, isHidden }, index) => ({
        sender: message.senderMemberId ?? message.senderUserId, // who has left is no member any more
        at: message.createdAt,
        joins: JOINS_RUN.has(row.kind) && !isHidden,
        newDay: days[index] !== null,
      })),
    );
    return drawn.map(({ message, row, isHidden }, index) => {
      const sender = senderOf(message, people);
      const isMine = isFromMe(message, sender, me);
      const hasTick = isMine && !message.deletedAt && drawsTicks(chat.roomKind);
      return sameLine(message, {
        key: message.id,
        message,
        row,
        sender,
        isMine,
        isHidden,
        day: days[index] ?? null,
        first: runs[index]?.first ?? true,
        tick: hasTick ? tickFor(message, receipts) : null,
        readBy: null,
      });
    });
  }

  /** Says under the user's newest message who has read it. Only circles do. */
  function markRead(lines: Line[], { people, receipts, roomKind }: Chat) {
    const at = drawsReadBy(roomKind) ? lines.findLastIndex((line) => 'message' in line && line.isMine) : -1;
    const newest = lines[at];
    if (!newest || !('message' in newest) || newest.message.deletedAt || newest.isHidden) return;
    const from = [newest, people, receipts];
    if (!marked || !isSame(from, marked.from)) {
      marked = { from, line: { ...newest, readBy: readByMark(newest.message, people, receipts) } };
    }
    if (marked.line.readBy) lines[at] = marked.line;
  }

  return function linesOf(chat: Chat): Line[] {
    const { messages, people, outbox, today } = chat;
    const quotedBy = quotesIn(messages, chat.hidden);
    const lines: Line[] = [...messageLines(chat, quotedBy)];
    const newest = lines.at(-1);
    markRead(lines, chat);
    const isToday = messages.length > 0 && dayLabel(dateOf(messages.at(-1)), today) === 'Today';
    const follows = isToday && newest !== undefined && 'message' in newest && newest.isMine && !newest.isHidden;
    outbox.forEach((item, index) => {
      const quoted = quotedBy(item);
      const line = {
        key: `out-${item.localId}`,
        item,
        row: rowOf(item, [people, quoted], () => pendingRow(item, quoted, people)),
        day: index === 0 && !isToday ? 'Today' : null,
        first: index === 0 && !(follows && JOINS_RUN.has(newest.row.kind)),
      };
      lines.push(sameLine(item, line));
    });
    return lines;
  };
}

const asDeleted = new WeakMap<Message, Message>();

/** What the user has deleted for themselves, as a quote tells of it. */
export function deletedForQuote(message: Message): Message {
  const known = asDeleted.get(message) ?? { ...message, deletedAt: message.deletedAt ?? message.createdAt };
  asDeleted.set(message, known);
  return known;
}

/** Finds what a reply answers. Most arrivals are none, and so need no index of the whole chat. */
function quotesIn(messages: readonly Message[], hidden: readonly string[]) {
  let byId: ReadonlyMap<string, Message> | null = null;
  return ({ replyTo }: { replyTo?: string | null }): Message | undefined => {
    if (!replyTo) return undefined;
    byId ??= new Map(messages.map((message) => [message.id, message]));
    const found = byId.get(replyTo);
    return found && hidden.includes(found.id) ? deletedForQuote(found) : found;
  };
}

const dateOf = (message: Message | undefined) => new Date((message && messageTime(message)) || Number.NaN);

const isSame = (a: readonly unknown[], b: readonly unknown[]): boolean => a.every((value, index) => value === b[index]);

function readByMark(message: Message, people: readonly RoomPerson[], receipts: readonly RoomReceipt[]) {
  const personOf = (userId: string) => people.find((person) => person.userId === userId);
  const line = readByLine(message, receipts, (userId) => personOf(userId)?.name);
  const readers = readersOf(message, receipts).flatMap((userId) => personOf(userId) ?? []);
  return line === null ? null : { line, readers: readers.filter(({ isSelf }) => !isSelf) };
}
