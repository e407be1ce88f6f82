import { vi } from 'vitest';
import { WebSocket } from 'ws';
import type { Backend } from '../../local/backend';

/**
 * For tests in Node: signs up somebody who has the app's own modules for themselves, client and state included.
 *
 *     const ada = await arrive(backend, 'Ada', () => import('@/rooms/roomsData'));
 *     await ada.listRooms();
 *
 * One after the other: the modules of two people who come at once would mix.
 */
export async function arrive<Modules extends object>(backend: Backend, name: string, load: () => Promise<Modules>) {
  vi.resetModules();
  vi.stubGlobal('WebSocket', WebSocket); // Node.js 20 has none
  vi.stubEnv('APP_MANIFEST', JSON.stringify({ extra: { supabaseUrl: backend.url, supabaseAnonKey: backend.anonKey } }));
  const { supabase } = await import('@/backend/client/supabase');
  const modules = await load();

  const email = `${name.toLowerCase()}@velmora.test`;
  const asked = await supabase.auth.signInWithOtp({ email });
  if (asked.error) throw asked.error;
  const [mail] = await backend.mailbox.list(email);
  const { data, error } = await supabase.auth.verifyOtp({ email, token: mail?.code ?? '', type: 'email' });
  if (error || !data.user) throw error ?? new Error(`${name} could not sign up`);
  const { id } = data.user;
  const profile = await supabase.from('profiles').insert({ id, display_name: name });
  if (profile.error) throw profile.error;

  return {
    ...modules,
    id,
    supabase,
    /** Ends what would keep the test's process awake. */
    async leave() {
      await supabase.auth.stopAutoRefresh();
      await supabase.removeAllChannels();
    },
  };
}
