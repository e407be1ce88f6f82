/*
 * Reads and writes the signed-in user's row of notification choices, leaving the translation
 * between columns and fields to prefsOf and rowOfPrefs.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { type NotificationPrefs, prefsOf, rowOfPrefs } from './notificationPrefs';

/** The user's choices; the defaults when they never made any. */
export async function readPrefs(): Promise<NotificationPrefs> {
  // Keep in step with prefsOf: a column missing here would silently read as its default.
  const columns =
    'calls, flares, battery_low, moments, lit_nearby, light_reminders, quiet_on, quiet_start, quiet_end, quiet_days, quiet_flares, quiet_hold_first_light, tz, previews';
  const row = supabase
    .from('notification_prefs')
    .select(columns)
    .eq('user_id', await myUserId());
  // Without a row this is null, and the empty object then yields each default.
  return prefsOf((await ask(row.maybeSingle())) ?? {});
}

/** What isn't named stays as it is. */
export async function writePrefs(prefs: Partial<NotificationPrefs>): Promise<void> {
  // Creates the row on the first change. Fields not in prefs are undefined, which JSON drops, so
  // their columns are not sent.
  await ask(supabase.from('notification_prefs').upsert({ user_id: await myUserId(), ...rowOfPrefs(prefs) }));
}
