import { ask } from '../client/ask';
import { currentUserId } from '../client/currentUser';
import { report } from '../client/report';
import { supabase } from '../client/supabase';

const LONGEST_ZONE = 64;

/** The name of the phone's time zone, as in "Europe/Oslo"; null when the phone doesn't tell. */
export function phoneTimeZone(): string | null {
  try {
    const zone: unknown = Intl.DateTimeFormat().resolvedOptions().timeZone;
    return typeof zone === 'string' && zone.length > 0 && zone.length <= LONGEST_ZONE ? zone : null;
  } catch {
    return null;
  }
}

/** The zone that the backend was told last. */
let told: string | null = null;

/** Tells the backend when the phone is in another zone than it was told, or could not be. */
export function keepTimeZone(): void {
  if (phoneTimeZone() !== told) void syncTimeZone();
}

/** Lets the backend read the user's quiet hours on their phone's clock. Never fails. */
export async function syncTimeZone(): Promise<void> {
  told = null;
  try {
    const tz = phoneTimeZone();
    const me = tz && (await currentUserId());
    if (!me) return;
    const stored = await ask(supabase.from('notification_prefs').select('tz').eq('user_id', me).maybeSingle()).catch(
      () => null,
    );
    if (stored?.tz !== tz) await ask(supabase.from('notification_prefs').upsert({ user_id: me, tz }));
    told = tz;
  } catch (error) {
    report(error, 'prefs.tz');
  }
}
