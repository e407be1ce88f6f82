import { listOf, looseNumber, oneOf, type Raw, textOf } from './fields';

/** The record of a call, as the chat keeps it. */
export type CallLog = {
  media: 'audio' | 'video';
  outcome: 'completed' | 'missed' | 'declined' | 'failed';
  /** The caller gave up before anyone answered. */
  cancelled: boolean;
  /** The other one was in another call. */
  busy: boolean;
  seconds: number | null;
  startedAt: string;
  group: boolean;
  caller: string | null;
  people: string[];
};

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
    seconds: looseNumber(row.call_seconds),
    startedAt,
    group: row.call_group === true,
    caller: textOf(row.sender_user_id),
    people: listOf(row.call_people).filter((person) => typeof person === 'string'),
  };
}
