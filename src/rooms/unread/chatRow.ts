import { clockOf, timeOf } from '@/backend/models/time';
import { type UnreadRow, withoutExpired } from '@/backend/models/unread';
import { dayLabel } from './dayLabels';

const KINDS = new Map([
  ['photo', 'Photo'],
  ['voice', 'Voice note'],
  ['sticker', 'Sticker'],
  ['flare', 'Check-in'],
]);

/** What was said last in a room, in one line. Null when nothing was. */
export function previewLine(row: UnreadRow | null | undefined): string | null {
  if (!row) return null;
  const { lastKind, lastBody, lastMine } = withoutExpired(row); // offline, no newer row takes its place
  if (!lastKind) return null;
  const body = lastBody?.trim() ?? '';
  if (lastKind === 'system') return body || null;
  const line = KINDS.get(lastKind) ?? (lastKind === 'card' ? body || 'Plan' : body.replaceAll(/\s+/g, ' '));
  return line ? `${lastMine ? 'You: ' : ''}${line}` : null;
}

/** When that was: the time of day today, else the day. Null for a time that can't be read. */
export function rowWhen(time: string | null | undefined, now = new Date()): string | null {
  const date = new Date(timeOf(time));
  if (!time || Number.isNaN(date.getTime())) return null;
  const day = dayLabel(date, now);
  return day === 'Today' ? clockOf(time) : day;
}
