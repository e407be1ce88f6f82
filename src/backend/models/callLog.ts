import type { CallLog } from './cards';
import { amountIn, listIn, type Raw } from './columns';
import { oneOf, textOf } from './fields';

/** The call that a message records, if it records one. */
export function callLogOf(row: Raw<'messages'>): CallLog | null {
  const media = oneOf(['audio', 'video'], row.call_media);
  const outcome = oneOf(['completed', 'missed', 'declined', 'failed'], row.call_outcome);
  const startedAt = textOf(row.call_started_at);
  if (!media || !outcome || startedAt === null) return null;
  const cancelled = outcome === 'missed' && row.call_cancelled === true;
  return {
    media,
    outcome,
    cancelled,
    busy: outcome === 'missed' && !cancelled && row.call_busy === true,
    seconds: amountIn(row.call_seconds),
    startedAt,
    group: row.call_group === true,
    caller: textOf(row.sender_user_id),
    people: listIn(row.call_people).filter((person) => typeof person === 'string'),
  };
}
