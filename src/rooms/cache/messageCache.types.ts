/*
 * Describes the cache's calls and the reactions that pass through them; all but the wipe name the
 * account they are for.
 */
import type { Message } from '@/backend/models/message';

/**
 * The field names are also the keys by which SQL reads the JSON and names its columns. A person
 * has one reaction per message, as the table's key demands.
 */
export type CachedReaction = { messageId: string; userId: string; emoji: string; createdAt: string };

/** What the phone remembers of chats, per account and room. Nothing here throws: a failure answers as if empty. */
export type MessageCache = {
  readCachedThread(owner: string, roomId: string): Promise<Message[]>;
  replaceCachedThread(owner: string, roomId: string, messages: readonly Message[]): Promise<void>;
  upsertCachedMessages(owner: string, roomId: string, messages: readonly Message[]): Promise<void>;
  dropCachedSender(owner: string, senderUserId: string): Promise<void>;
  keepOnlyRooms(owner: string, roomIds: readonly string[]): Promise<void>;
  readCachedReactions(owner: string, roomId: string): Promise<CachedReaction[]>;
  /**
   * An id in `messageIds` without an entry in `reactions` ends up with none.
   */
  saveCachedReactions(
    owner: string,
    roomId: string,
    messageIds: readonly string[],
    reactions: readonly CachedReaction[],
  ): Promise<void>;
  readCachedList(owner: string, name: string): Promise<unknown>;
  saveCachedList(owner: string, name: string, value: unknown): Promise<void>;
  wipeLocalCache(): Promise<void>;
};
