import { type ComponentProps, useState } from 'react';
import { toUnreadRow } from '@/backend/models/unread';
import { PeopleStage } from '@/circles/people/people.fake';
import { type MomentOutbox, MomentOutboxContext } from '@/moments/outbox/MomentOutboxContext';
import { UnreadContext } from '@/rooms/UnreadContext';
import { createUnread } from '@/rooms/unread/unreadStore';
import { createStore } from '@/store';

const nothing = () => {};
const noMoments: MomentOutbox = {
  items: createStore([]),
  live: createStore(new Map()),
  posted: createStore(0),
  share: nothing,
  retry: nothing,
  discard: nothing,
};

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
      <MomentOutboxContext value={noMoments}>
        <UnreadContext value={unread}>{children}</UnreadContext>
      </MomentOutboxContext>
    </PeopleStage>
  );
}
