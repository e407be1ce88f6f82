import { ask } from '@/backend/client/ask';
import { serverClock, serverNow } from '@/backend/client/serverClock';
import { supabase } from '@/backend/client/supabase';
import { currentStay } from '@/backend/data/owner';
import { timeOf } from '@/backend/models/time';
import { roomPeople } from '@/rooms/members';
import type { ActivityKey, GlowKey } from '@/rooms/ledger/presence';
import { notePause } from './lastBeacon';

export type PauseAnswer = {
  endsAt: Date | null;
  /** The backend's time when it answered. An older one tells neither this nor the next. */
  serverTime?: number;
  lettingSignalsThrough?: boolean;
};

type Feeling = { glow: GlowKey | null; activity: ActivityKey | null; expiresAt: Date };

function dateOf(time: string | null): Date | null {
  const at = timeOf(time);
  return Number.isNaN(at) ? null : new Date(at);
}

/** The user's pause; null when the backend says nothing about it. */
export async function readPause(): Promise<PauseAnswer | null> {
  const sent = Date.now();
  const [row] = await ask(supabase.rpc('my_dark'));
  if (!row) return null;
  const serverTime = timeOf(row.server_now);
  serverClock.hear({ sent, got: Date.now(), server: serverTime });
  return { endsAt: dateOf(row.ends_at), serverTime, lettingSignalsThrough: row.lets_flares_through === true };
}

const LATELY_MS = 5_000;

/** What the light has asked last, for the beacon, which is told whenever the light looks: as the app opens or comes back. */
let lately: { isHere(): boolean; until: number; answer: Promise<PauseAnswer | null> } | null = null;

const forgetLately = () => void (lately = null);

/** The user's pause as the light has just read it, if nobody has used that yet. */
export async function readPauseOnce(): Promise<PauseAnswer | null> {
  const known = lately;
  lately = null;
  return known?.isHere() && Date.now() < known.until ? known.answer.catch(readPause) : readPause();
}

/** What the light asks of the backend. */
export const lightCalls = {
  roomPeople,

  readPause(): Promise<PauseAnswer | null> {
    const answer = readPause().catch(async (error: unknown) => {
      const endsAt = await ask(supabase.rpc('my_dark_until')).catch(() => Promise.reject(error));
      return { endsAt: dateOf(endsAt) };
    });
    lately = { isHere: currentStay().isHere, until: Date.now() + LATELY_MS, answer };
    return answer;
  },

  /** Pauses until then, and lets check-ins from these users through. Answers when it will end. */
  async goDark(until: Date, allowed: string[]): Promise<Date | null> {
    const pause = { p_until: until.toISOString(), p_auto_relight: true, p_allow_flares_from: allowed };
    return dateOf(await ask(supabase.rpc('go_dark', pause)).finally(forgetLately));
  },

  async relight(): Promise<void> {
    await ask(supabase.rpc('relight')).finally(forgetLately);
    await notePause(new Date(serverNow()));
  },

  /** Without a time: the place in each row stays as old as it was. */
  async writeFeeling(memberIds: readonly string[], { glow, activity, expiresAt }: Feeling): Promise<void> {
    const rows = memberIds.map((member_id) => ({ member_id, glow, activity, expires_at: expiresAt.toISOString() }));
    await ask(supabase.from('beacons').upsert(rows, { onConflict: 'member_id' }));
  },
};
