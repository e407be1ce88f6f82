import { reported } from '@/backend/client/report';
import { readStoredOutboxes } from '@/backend/data/outbox';
import { privateLine } from '@/backend/realtime/privateLine';
import { inboxTopic, ROOMS_TOPIC } from '@/backend/realtime/topics';
import { onBlocked } from './people/blocks';
import type { Connection } from './people/connection';
import { myConnections } from './people/connections';
import { dropCachedSender, keepOnlyRooms, onGone, readCachedList, saveCachedList } from './cache/messageCache';
import { dropForgottenFiles, dropReceivedFiles } from './files/outboxFiles';
import { forgetOwed } from './files/playedVideos';
import { tidyUploads } from './files/tidyUploads';
import { joinRoom } from './joinCodes';
import type { Room } from './room';
import { createRoom, myRooms } from './roomsData';
import { readConnections, readRooms } from './storedRooms';

export type Lists = { rooms: Room[]; connections: Connection[] };

/** What the rooms store asks of the backend and of the phone. Only somebody signed in needs it. */
export const roomsCalls = {
  createRoom,
  joinRoom,

  async readLists(): Promise<Lists> {
    const [rooms, connections] = await Promise.all([myRooms(), myConnections()]);
    return { rooms, connections };
  },

  /** Hears that the user's rooms have changed, whoever and whichever phone saw to it. */
  onRoomsChange: (userId: string, listener: () => void): (() => void) =>
    privateLine(inboxTopic(ROOMS_TOPIC, userId), 'rooms_changed', listener).close,

  /** The lists of last time; null when the phone has kept none. */
  async readKept(userId: string): Promise<Lists | null> {
    const lists = [readCachedList(userId, 'rooms'), readCachedList(userId, 'connections')];
    const [rooms, connections] = await Promise.all(lists);
    const kept = readRooms(rooms);
    return kept && { rooms: kept, connections: readConnections(connections) ?? [] };
  },

  /** Keeps the lists for the next time, and of chats only those in these rooms. */
  async keep(userId: string, { rooms, connections }: Lists): Promise<void> {
    await saveCachedList(userId, 'rooms', rooms);
    await saveCachedList(userId, 'connections', connections);
    const ids = rooms.map(({ id }) => id);
    await keepOnlyRooms(userId, ids);
  },

  /** Clears away what is left behind: now, when messages go and when the user blocks somebody, until released. */
  tidy(userId: string): () => void {
    void tidyUploads(userId);
    void forgetOwed();
    readStoredOutboxes().then(dropForgottenFiles).catch(reported('outbox.forgotten'));
    const releases = [onBlocked(dropCachedSender), onGone((messageIds) => void dropReceivedFiles(messageIds))];
    return () => releases.forEach((release) => release());
  },
};
