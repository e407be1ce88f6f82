import { looseText } from '@/backend/models/fields';
import type { WatchControl } from '../watchControl';

const messageOf = (error: unknown): string => looseText(Object(error).message) ?? '';

/** Whether the backend refused because the user may not play, pause and skip for everybody. */
export const isControlRefusal = (error: unknown): boolean => messageOf(error).includes('not_allowed_to_control');

/** Why the backend refused, in a sentence; null when it was something else. */
export function watchControlRefusal(error: unknown): string | null {
  const message = messageOf(error);
  if (message.includes('not_an_admin')) return 'Only an admin can change this.';
  if (isControlRefusal(error)) return 'Only the people chosen by an admin can control Watch here.';
  if (/\bblocked\b/.test(message)) return 'You can’t choose someone you have blocked, or who has blocked you.';
  return message.includes('not_a_member') ? 'They are no longer in this circle.' : null;
}

/** Why the user can't play and pause for everybody; null when they can. */
export function watchControlLine({ canControl, mode }: WatchControl): string | null {
  if (canControl) return null;
  if (mode === 'admins') return 'Only admins can play and pause here.';
  if (mode === 'chosen') return 'Only admins and people they choose can play and pause here.';
  return 'You can watch and react here.';
}
