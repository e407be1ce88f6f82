import { test, vi, type TestAPI } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';

/** Somebody who has signed up, and what `Load` brings. */
export type Person<Load extends () => Promise<object>> = Awaited<ReturnType<typeof arrive<Awaited<ReturnType<Load>>>>>;
type World<Name extends string, Load extends () => Promise<object>> = { backend: Backend } & {
  [name in Lowercase<Name>]: Person<Load>;
};
type Arrived = { people: Record<string, { leave(): Promise<void> }> };
/** `$__file` tells Vitest's types what lives as long as the file. */
type WorldTest<World> = TestAPI<World & { readonly $__file?: World }>;

/**
 * For tests in Node: a backend for the file, and people who have signed up there. Each has the app's own modules for
 * themselves, client and state included.
 *
 *     const it = withPeople(['Ada', 'Noor'], () => import('./roomsData'));
 *     it('shows a room to nobody else', async ({ ada, noor }) => {
 *       await ada.createRoom('Home', 'friends', consent);
 *       expect(await noor.myRooms()).toEqual([]);
 *     });
 */
export function withPeople<const Name extends string, Load extends () => Promise<object>>(
  names: readonly Name[],
  load: Load,
) {
  const world = test
    .extend('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
      const backend = await startBackend();
      onCleanup(backend.close);
      return backend;
    })
    .extend('people', { scope: 'file' }, async ({ backend }, { onCleanup }) => {
      const people: Arrived['people'] = {};
      onCleanup(async () => {
        for (const person of Object.values(people)) await person.leave();
      });
      // One after the other: the modules of two people who come at once would mix.
      for (const name of names) people[name] = await arrive(backend, name, load);
      return people;
    });
  const each = names.map((name) => [
    name.toLowerCase(),
    [async ({ people }: Arrived, use: (person: unknown) => Promise<void>) => use(people[name]), { scope: 'file' }],
  ]);
  return world.extend(Object.fromEntries(each)) as unknown as WorldTest<World<Name, Load>>;
}

/** Signs up one person, for a file whose own functions speak for somebody. */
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
