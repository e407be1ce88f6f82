/*
 * Ties an open chat to the backend, the phone's cache, pushes and the platform. createThread gets
 * all of these through one object of functions, which lets a test hand it a fake room instead.
 * Some functions are passed on as they are, others are wrapped to give the thread just the value
 * or event it needs. Subscriptions answer a function that ends them, and the thread calls it when
 * it closes.
 */
import { isOnline, onBackOnline } from '@/backend/client/online';
import { onChatPrefsChanged, readChatPrefs } from '@/backend/data/chatPrefs';
import { markDelivered, noteArrival } from '@/backend/data/delivered';
import {
  deleteMessageForEveryone,
  listDeletedSince,
  listMessages,
  listMessagesSince,
  listOlderMessages,
  onMessage,
} from '@/backend/data/messages';
import { currentStay } from '@/backend/data/owner';
import type { Cursor } from '@/backend/models/cursor';
import type { Message, ToldMessage } from '@/backend/models/message';
import { isMessagePush } from '@/backend/push/pushData';
import { onBlocked } from '../people/blocks';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { notifications } from '@/platform/background/notifications';
import {
  peopleOf,
  readCachedList,
  readCachedThread,
  replaceCachedThread,
  saveCachedList,
  upsertCachedMessages,
} from '../cache/messageCache';
import { dropReceivedFiles } from '../files/outboxFiles';
import { roomPeople } from '../members';
import type { RoomReceipt } from '../receipt';
import { roomReceipts } from '../receipts';
import type { RoomPerson } from '../room';
import type { KeptCalls } from './keptThread';

type Release = () => void;

/** What an open chat asks, tells and hears. */
export type ThreadCalls = KeptCalls & {
  listMessages(roomId: string): Promise<Message[]>;
  listOlderMessages(roomId: string, before: Cursor): Promise<Message[]>;
  /**
   * readNew repeats this from the time its last answer reached, until that time no longer moves.
   * Messages already known may come again; the window takes them without a change.
   */
  listMessagesSince(roomId: string, since: string): Promise<Message[]>;
  listDeletedSince(roomId: string, since: string): Promise<Message[]>;
  /** Up to when the user has cleared the chat. */
  readCleared(roomId: string): Promise<string | null>;
  roomPeople(roomId: string): Promise<RoomPerson[]>;
  roomReceipts(roomId: string): Promise<RoomReceipt[]>;
  markDelivered(roomId: string): Promise<void>;
  noteArrival(roomId: string): void;
  deleteMessageForEveryone(messageId: string): Promise<void>;

  /**
   * The thread treats a gap and a join alike: either may mean that something went unheard, so both
   * start a catch-up that also looks for changes.
   */
  onMessage(roomId: string, onRow: (message: ToldMessage) => void, onGap: () => void, onJoin: () => void): Release;
  /** Pushes that tell of a message while the app is in front. */
  onPush(listener: (roomId: string) => void): Release;
  onPrefsChanged(listener: (roomId: string) => void): Release;
  onBlocked(listener: (userId: string) => void): Release;
  isInFront(): boolean;
  onFront(listener: () => void): Release;
  /**
   * Null while it isn't known. The thread's ticks pause only on false, so they go on reading in
   * that case.
   */
  isOnline(): boolean | null;
  onBackOnline(listener: () => void): Release;
};

export const threadCalls: ThreadCalls = {
  stay: currentStay,
  readCachedThread,
  replaceCachedThread,
  upsertCachedMessages,
  readCachedPeople: (owner, roomId) => readCachedList(owner, peopleOf(roomId)),
  saveCachedPeople: (owner, roomId, people) => saveCachedList(owner, peopleOf(roomId), people),
  dropReceivedFiles,
  listMessages,
  listOlderMessages,
  listMessagesSince,
  listDeletedSince,
  readCleared: async (roomId) => (await readChatPrefs(roomId)).clearedBefore,
  roomPeople,
  roomReceipts,
  markDelivered,
  noteArrival,
  deleteMessageForEveryone,
  onMessage,
  onPush: (listener) =>
    notifications.onArrival(({ data }) => {
      // Pushes of other kinds are passed over. The room may be any, so the thread compares the id
      // with its own.
      if (isMessagePush(data)) listener(data.roomId);
    }),
  onPrefsChanged: onChatPrefsChanged,
  onBlocked: (listener) => onBlocked(async (_, userId) => listener(userId)),
  isInFront,
  // Going to the back calls nothing; only the return makes the thread expire messages and catch
  // up.
  onFront: (listener) => onFrontChange((inFront) => inFront && listener()),
  isOnline,
  onBackOnline,
};
