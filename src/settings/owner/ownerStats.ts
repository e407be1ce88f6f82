import { ask, BackendError } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';

/** How many days a report covers. */
export const OWNER_WINDOWS = [7, 30, 90] as const;
export type OwnerWindow = (typeof OWNER_WINDOWS)[number];

export type DayRow = { day: string; new_accounts: number; active: number; messages: number };

export type CrashRow = {
  message: string;
  where: string;
  app_version: string;
  /** How many times. */
  n: number;
  /** How many of them closed the app. */
  fatal: number;
  last_seen: string;
};

/** How the service is doing, as the server tells it. What has no other span is counted over its `days`. */
export type OwnerStats = {
  days: number;
  /** All there are. */
  accounts: number;
  new_accounts: number;
  active: number;
  /** All there are, by kind. */
  circles: Record<string, number>;
  new_circles: number;
  messages: number;
  signals_sent: number;
  signals_answered: number;
  /** One a day, the oldest first. */
  per_day: DayRow[];
  crashes: CrashRow[];
  generated_at: string;
};

export type OwnerCheck = 'owner' | 'not-owner' | 'offline';
export type OwnerReport = { ok: true; stats: OwnerStats } | { ok: false; reason: 'not-owner' | 'busy' | 'offline' };

/** Whether the user runs this service. */
export async function checkOwner(): Promise<OwnerCheck> {
  try {
    return (await ask(supabase.rpc('is_app_owner'))) === true ? 'owner' : 'not-owner';
  } catch {
    return 'offline';
  }
}

export async function loadOwnerStats(days: OwnerWindow): Promise<OwnerReport> {
  try {
    return { ok: true, stats: (await ask(supabase.rpc('owner_stats', { p_days: days }))) as OwnerStats };
  } catch (error) {
    const { code, message } = error instanceof BackendError ? error : { code: '', message: '' };
    if (code === '42501') return { ok: false, reason: 'not-owner' };
    const isBusy = code === 'PT429' || /too many requests/i.test(message);
    return { ok: false, reason: isBusy ? 'busy' : 'offline' };
  }
}
