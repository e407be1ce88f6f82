/*
 * Sets up the surroundings that chat lists read from: people, an outbox without moments given to
 * it, and an unread store filled from `summaries`. What isn't about chats is passed on to
 * `PeopleStage`.
 */
import { type ComponentProps, useState } from 'react';
import { toUnreadRow } from '@/backend/models/unread';
import { PeopleStage } from '@/circles/people/people.fake';
import { outboxWith } from '@/moments/outbox/outbox.fake';
import { MomentOutboxContext } from '@/moments/outbox/MomentOutboxContext';
import { UnreadContext } from '@/rooms/UnreadContext';
import { createUnread } from '@/rooms/unread/unreadStore';

const noMoments = outboxWith();

type RawSummary = Parameters<typeof toUnreadRow>[0];

type Props = ComponentProps<typeof PeopleStage> & {
  /** Of rooms and what was said there last, just now unless told otherwise. */
  summaries?: readonly Partial<RawSummary>[];
};

/** Somebody with chats, and with what was said there. */
export function ChatsStage({ summaries = [], children, ...stage }: Props) {
  // The initialiser runs on the first render only, so `summaries` that change later don't reach
  // the store.
  const [unread] = useState(() => {
    const store = createUnread();
    const justNow = { last_at: new Date().toISOString() };
    // The summary is spread last, so its own `last_at` wins over the present time.
    const rows = summaries.map((summary) => toUnreadRow({ ...justNow, ...summary } as RawSummary));
    // Keyed by room: of two summaries for one room, the later one stays.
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
