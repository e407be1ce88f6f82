import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { listOf, oneOf, type RawAnswer } from '@/backend/models/fields';

/** Who may play, pause and skip in a circle, in the order in which it is offered. */
export const WATCH_CONTROL_MODES = ['everyone', 'admins', 'chosen'] as const;
export type WatchControlMode = (typeof WATCH_CONTROL_MODES)[number];

export type WatchControl = {
  mode: WatchControlMode;
  /** User ids. */
  chosen: string[];
  canControl: boolean;
  /** The user may change who does. */
  canManage: boolean;
  /** A room for two has no such choice. */
  applies: boolean;
};

/** Of a room that has no say in it. */
const OPEN_CONTROL: WatchControl = {
  mode: 'everyone',
  chosen: [],
  canControl: true,
  canManage: false,
  applies: true,
};

export const WATCH_CONTROL_TITLE = 'Who can control Watch';
export const WATCH_CONTROL_NOTE = 'Everyone here can watch and react. This decides who can play, pause and skip.';
export const WATCH_CONTROL_PEOPLE = 'People who can control';

const LABELS: Record<WatchControlMode, string> = {
  everyone: 'Everyone',
  admins: 'Admins only',
  chosen: 'Admins and people they choose',
};

export const watchControlLabel = (mode: WatchControlMode): string => LABELS[mode];

function asWatchControl(row: RawAnswer<'watch_control_state'> | null | undefined): WatchControl {
  if (!row) return OPEN_CONTROL;
  return {
    mode: oneOf(WATCH_CONTROL_MODES, row.mode) ?? 'everyone',
    chosen: listOf(row.chosen).filter((id) => typeof id === 'string'),
    canControl: row.can_control === true,
    canManage: row.can_manage === true,
    applies: row.applies !== false,
  };
}

export const readWatchControl = async (roomId: string): Promise<WatchControl> =>
  asWatchControl([await ask(supabase.rpc('watch_control_state', { p_circle: roomId }))].flat()[0]);

export async function setWatchControl(roomId: string, mode: WatchControlMode): Promise<void> {
  await ask(supabase.rpc('set_watch_control', { p_circle: roomId, p_mode: mode }));
}

/** Answers whom the backend has kept. */
export async function setWatchChosen(roomId: string, userIds: readonly string[]): Promise<string[]> {
  const kept = await ask(supabase.rpc('set_watch_chosen', { p_circle: roomId, p_users: [...new Set(userIds)] }));
  return listOf(kept).filter((id) => typeof id === 'string');
}

/** The list with that person at its end, or without them. */
export function toggleChosen(chosen: readonly string[], userId: string, on: boolean): string[] {
  const others = chosen.filter((id) => id !== userId);
  return on ? [...others, userId] : others;
}
