import { oneOf } from '@/backend/models/fields';

/** What a couple can say it is to each other, in the order it is offered. */
export const STATUSES = [
  { value: 'dating', label: 'Dating' },
  { value: 'relationship', label: 'In a relationship' },
  { value: 'engaged', label: 'Engaged' },
  { value: 'married', label: 'Married' },
  { value: 'complicated', label: "It's complicated" },
] as const;

export type RelationshipStatus = (typeof STATUSES)[number]['value'];

export const statusOf = (value: unknown): RelationshipStatus | null =>
  oneOf(
    STATUSES.map((status) => status.value),
    value,
  );

export const isStatus = (value: unknown): value is RelationshipStatus => statusOf(value) !== null;

export const statusLabel = (value: unknown): string | null =>
  STATUSES.find((status) => status.value === value)?.label ?? null;

/** What the chat says when one of the two changes it. */
export function statusLine(name: string, status: RelationshipStatus | null): string {
  const who = name.trim() || 'Someone';
  return status
    ? `${who} changed the relationship status to ${statusLabel(status)}.`
    : `${who} cleared the relationship status.`;
}
