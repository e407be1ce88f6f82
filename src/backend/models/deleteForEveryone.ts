/*
 * Decides whether to offer taking a message back, giving the first reason against it: ownership,
 * earlier deletion, kind, then age.
 */
import type { Message } from './message';
import { timeOf } from './time';

export const DELETE_FOR_EVERYONE_HOURS = 48;

const DELETABLE = new Set(['text', 'photo', 'voice', 'video', 'file', 'sticker', 'gif']);

type Answer = { ok: true } | { ok: false; why: 'not_yours' | 'deleted' | 'kind' | 'too_late' };

/** Whether the user may take a message back from everybody. The backend decides in the end. */
export function canDeleteForEveryone(
  message: Pick<Message, 'deletedAt' | 'kind' | 'createdAt'>,
  mine: boolean,
  now: number,
): Answer {
  if (!mine) return { ok: false, why: 'not_yours' };
  if (message.deletedAt) return { ok: false, why: 'deleted' };
  if (!DELETABLE.has(message.kind)) return { ok: false, why: 'kind' };
  // Exactly 48 hours is already too late, and an unreadable time gives NaN, which fails the
  // comparison too.
  const inTime = now - timeOf(message.createdAt) < DELETE_FOR_EVERYONE_HOURS * 3_600_000;
  return inTime ? { ok: true } : { ok: false, why: 'too_late' };
}
