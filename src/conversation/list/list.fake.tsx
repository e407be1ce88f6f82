import { type ComponentProps, useState } from 'react';
import { toUnreadRow } from '@/backend/models/unread';
import { PeopleStage } from '@/circles/people/people.fake';
import { UnreadContext } from '@/rooms/UnreadContext';
import { createUnread } from '@/rooms/unread/unreadStore';

/** The last message of a room as the backend sums it up, written just now unless told otherwise. */
export type Summary = Partial<Parameters<typeof toUnreadRow>[0]>;

/** Somebody with chats, and with what was said there last. */
export function ChatsStage({
  summaries = [],
  children,
  ...stage
}: ComponentProps<typeof PeopleStage> & { summaries?: readonly Summary[] }) {
  const [unread] = useState(() => {
    const store = createUnread();
    const now = new Date().toISOString();
    const rows = summaries.map((summary) =>
      toUnreadRow({ last_at: now, ...summary } as Parameters<typeof toUnreadRow>[0]),
    );
    store.counts.set(new Map(rows.map((row) => [row.roomId, row])));
    return store;
  });
  return (
    <PeopleStage {...stage}>
      <UnreadContext value={unread}>{children}</UnreadContext>
    </PeopleStage>
  );
}
