import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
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

const statusOf = (value: unknown) =>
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

/** Null when the couple has set none. */
export async function readCoupleStatus(roomId: string): Promise<RelationshipStatus | null> {
  const status = supabase.from('couple_status').select('status').eq('constellation_id', roomId);
  return statusOf((await ask(status.maybeSingle()))?.status);
}

/** Null clears it. */
export async function setRelationshipStatus(roomId: string, status: RelationshipStatus | null): Promise<void> {
  await ask(supabase.rpc('set_relationship_status', { p_room: roomId, p_status: status }));
}
