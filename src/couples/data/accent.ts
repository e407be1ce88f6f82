import { ask } from '@/backend/client/ask';
import { createCatchingUp } from '@/backend/client/retrying';
import { supabase } from '@/backend/client/supabase';
import { oneOf } from '@/backend/models/fields';
import { followRows } from '@/backend/realtime/rowFeed';
import { type AccentKey, ACCENTS } from '@/design/tokens/accents';

/** The colour that the two have chosen for their room; null when they have chosen none. */
export async function readCoupleAccent(roomId: string): Promise<AccentKey | null> {
  const settings = supabase.from('couple_settings').select('accent').eq('constellation_id', roomId);
  return oneOf(ACCENTS, (await ask(settings.maybeSingle()))?.accent);
}

export async function setCoupleAccent(roomId: string, userId: string, accent: AccentKey): Promise<void> {
  const settings = {
    constellation_id: roomId,
    accent,
    updated_by: userId,
    updated_at: new Date().toISOString(),
  };
  await ask(supabase.from('couple_settings').upsert(settings));
}

/** Tells the room's colour whenever one of the two may have changed it, until the returned function is called. */
export function onCoupleAccent(roomId: string, listener: (accent: AccentKey | null) => void): () => void {
  const missed = createCatchingUp(() => readCoupleAccent(roomId), listener, 'couple.accent');
  const stop = followRows({
    name: `couple_settings:${roomId}`,
    table: 'couple_settings',
    changes: ['INSERT', 'UPDATE'],
    filter: `constellation_id=eq.${roomId}`,
    onRow({ accent }) {
      if (!accent) return;
      missed.stop(); // what is being read may be older
      listener(oneOf(ACCENTS, accent));
    },
    onGap: missed.read,
    onJoin: missed.read,
  });
  return () => {
    missed.stop();
    stop();
  };
}
