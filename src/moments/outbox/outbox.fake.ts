/*
 * Builds an outbox from fixed items. Its stores hold what they are given, and share, retry and
 * discard are one and the same no-op, so the list stays as it was made. Overrides are laid over
 * what newItem returns, so its rules do not touch them.
 */
import { createStore } from '@/store';
import type { MomentOutbox } from './MomentOutboxContext';
import { newItem } from './outboxRules';
import type { MomentOutboxItem } from './momentOutboxItem';

const nothing = () => {};

/** A few words on their way. */
export const wordsOnTheirWay = (fields: Partial<MomentOutboxItem> = {}): MomentOutboxItem => ({
  ...newItem(
    { localId: 'words', owner: 'me', roomId: 'room', kind: 'text', caption: 'Hello', recipients: [], captionAt: null },
    0,
  ),
  ...fields,
});

/** Holds moments, and sends none. */
export const outboxWith = (...items: MomentOutboxItem[]): MomentOutbox => ({
  items: createStore<readonly MomentOutboxItem[]>(items),
  live: createStore<ReadonlyMap<string, number>>(new Map()),
  posted: createStore(0),
  share: nothing,
  retry: nothing,
  discard: nothing,
});
