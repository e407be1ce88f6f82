import type { Message } from '@/backend/models/message';
import { timeOf } from '@/backend/models/time';

/** How long a room's new messages may stay, in seconds. */
export const DISAPPEAR_CHOICES = [
  { seconds: null, label: 'Off' },
  { seconds: 86_400, label: '24 hours' },
  { seconds: 604_800, label: '7 days' },
  { seconds: 7_776_000, label: '90 days' },
] as const;

export const disappearLabel = (seconds: number | null | undefined): string =>
  DISAPPEAR_CHOICES.find((choice) => choice.seconds === seconds)?.label ?? 'Off';

/**
 * What decides which messages still show. `clearedBefore` is a time of the backend, and `hidden` holds the ids of those that
 * the user has deleted for themselves.
 */
export type Visibility = { now: Date; clearedBefore?: string | null; hidden?: readonly string[] };

/** The messages without those that have expired, and those that the user has cleared or deleted. */
export function visibleMessages(messages: readonly Message[], { now, clearedBefore, hidden }: Visibility): Message[] {
  const cleared = timeOf(clearedBefore);
  const deleted = new Set(hidden);
  return messages.filter(
    ({ id, expiresAt, createdAt }) =>
      !(timeOf(expiresAt) <= now.getTime()) && !(timeOf(createdAt) <= cleared) && !deleted.has(id),
  );
}
