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

/** What decides which messages still show. `clearedBefore` is a time of the backend. */
export type Visibility = { now: Date; clearedBefore?: string | null };

/** The messages without those that have expired, and those that the user has cleared. */
export function visibleMessages(messages: readonly Message[], { now, clearedBefore }: Visibility): Message[] {
  const cleared = timeOf(clearedBefore);
  return messages.filter(
    ({ expiresAt, createdAt }) => !(timeOf(expiresAt) <= now.getTime()) && !(timeOf(createdAt) <= cleared),
  );
}
