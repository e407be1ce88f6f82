import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js';
import { hostServices } from '../kit';
import { createRealtime } from './service';

/** The realtime service alone, with tables of the test's own and a clock that tests move. */
export async function startRealtime(schema: string) {
  let ahead = 0;
  const now = () => Date.now() + ahead;
  const host = await hostServices((ground) => ({ 'realtime/v1': createRealtime(ground, now) }), { schema, now });
  const clients: SupabaseClient[] = [];
  return {
    db: host.db,
    url: host.url,
    anonKey: host.ground.anonKey,
    complaints: host.logged,
    tokenFor: host.tokenOf,
    /** Moves the service's clock. */
    pass: (seconds: number) => void (ahead += seconds * 1000),
    /** One phone of a person; of nobody when there is no token. */
    async phone(token?: string | (() => string)) {
      const client = host.clientOf({
        accessToken: async () => (typeof token === 'function' ? token() : (token ?? null)),
      });
      clients.push(client);
      await client.realtime.setAuth(); // or the first channel may join before the client knows its token
      return client;
    },
    /** Every phone hangs up. */
    async hangUp() {
      await Promise.all(clients.splice(0).map((client) => client.realtime.disconnect()));
    },
    async close() {
      await this.hangUp();
      await host.close();
    },
  };
}

export type RealtimeKit = Awaited<ReturnType<typeof startRealtime>>;

/** Waits until a check no longer throws, with patience for a busy machine. */
export async function soon<T>(check: () => T): Promise<T> {
  const deadline = Date.now() + 10_000;
  for (;;) {
    try {
      return check();
    } catch (error) {
      if (Date.now() > deadline) throw error;
      await new Promise((resolve) => setTimeout(resolve, 10));
    }
  }
}

/** Resolves once joined; rejects with the text that the client reports. */
export const joined = (channel: RealtimeChannel, hear?: (status: string) => void) =>
  new Promise<RealtimeChannel>((resolve, reject) => {
    channel.subscribe((status, error) => {
      hear?.(status);
      if (status === 'SUBSCRIBED') resolve(channel);
      else reject(new Error(`${status}: ${error?.message}`));
    });
  });
