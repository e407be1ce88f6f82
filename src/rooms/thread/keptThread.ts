import type { Stay } from '@/backend/data/owner';
import type { Message } from '@/backend/models/message';
import { compareMessages } from '@/backend/models/messageOrder';
import type { MessageCache } from '../cache/messageCache.types';
import { CACHE_PER_ROOM } from '../cache/storedMessage';
import type { RoomPerson } from '../room';
import { keptPeople } from './people';

export type KeptCalls = Pick<MessageCache, 'readCachedThread' | 'replaceCachedThread' | 'upsertCachedMessages'> & {
  /** Of whoever is signed in. */
  stay(): Stay;
  readCachedPeople(owner: string, roomId: string): Promise<unknown>;
  saveCachedPeople(owner: string, roomId: string, people: readonly RoomPerson[]): Promise<void>;
  /** Deletes what was loaded of messages that are gone. */
  dropReceivedFiles(messageIds: readonly string[]): Promise<void>;
};

/** What the phone keeps of one chat, for whoever is signed in now. For anybody who comes later it does nothing. */
export function createKeptThread(roomId: string, calls: KeptCalls) {
  const { userId: owner, isHere } = calls.stay();
  const isCurrent = (me: string | null): me is string => me !== null && isHere();
  const unsaved = new Map<string, Message>();
  let isSaving = false;

  /** What comes while the phone still writes is written together after that: a lively chat is quicker than its storage. */
  async function save() {
    if (isSaving) return;
    isSaving = true;
    while (unsaved.size > 0 && isCurrent(owner)) {
      const messages = [...unsaved.values()];
      unsaved.clear();
      await calls.upsertCachedMessages(owner, roomId, messages);
    }
    isSaving = false;
  }

  return {
    owner,
    async read(): Promise<{ messages: Message[]; people: RoomPerson[] }> {
      if (!isCurrent(owner)) return { messages: [], people: [] };
      const read = [calls.readCachedThread(owner, roomId), calls.readCachedPeople(owner, roomId)] as const;
      const [messages, people] = await Promise.all(read);
      return { messages, people: keptPeople(people) };
    },
    /** Keeps anew what the chat shows. */
    replace(shown: readonly Message[]) {
      unsaved.clear();
      if (isCurrent(owner)) void calls.replaceCachedThread(owner, roomId, shown.slice(-CACHE_PER_ROOM));
    },
    /** Keeps what has changed in a chat, as far as there is room for it. */
    add(changed: readonly Message[], shown: readonly Message[]) {
      const oldest = shown.at(-CACHE_PER_ROOM);
      for (const message of changed)
        if (!oldest || compareMessages(message, oldest) >= 0) unsaved.set(message.id, message);
      void save();
    },
    savePeople(people: readonly RoomPerson[]) {
      if (isCurrent(owner)) void calls.saveCachedPeople(owner, roomId, people);
    },
    dropFiles(messageIds: readonly string[]) {
      if (messageIds.length > 0) void calls.dropReceivedFiles(messageIds);
    },
  };
}
