import { clockOf, timeOf } from '@/backend/models/time';
import type { UnreadRow } from '@/backend/models/unread';
import { dayLabel } from './dayLabels';

const KINDS = new Map([
  ['photo', 'Photo'],
  ['voice', 'Voice note'],
  ['sticker', 'Sticker'],
  ['flare', 'Check-in'],
]);

/** What was said last in a room, in one line. Null when nothing was. */
export function previewLine(row: UnreadRow | null | undefined): string | null {
  if (!row?.lastKind) return null;
  const body = row.lastBody?.trim() ?? '';
  if (row.lastKind === 'system') return body || null;
  const line = KINDS.get(row.lastKind) ?? (row.lastKind === 'card' ? body || 'Plan' : body.replaceAll(/\s+/g, ' '));
  return line ? `${row.lastMine ? 'You: ' : ''}${line}` : null;
}

/** When that was: the time of day today, else the day. Null for a time that can't be read. */
export function rowWhen(time: string | null | undefined, now = new Date()): string | null {
  const date = new Date(timeOf(time));
  if (!time || Number.isNaN(date.getTime())) return null;
  const day = dayLabel(date, now);
  return day === 'Today' ? clockOf(time) : day;
}
