import { createClient } from '@supabase/supabase-js';
import WebSocket from 'ws';
import { ratePerSecond } from './timing';

/** Reads one row over and over and tells how often a second. It has a process of its own, as every client does. */
async function main() {
  const [url = '', key = '', token = ''] = process.argv.slice(2);
  const client = createClient(url, key, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
  });
  const rate = await ratePerSecond(8, 3000, async () => {
    const { error } = await client.from('bench_notes').select('id, body').eq('id', 0).single();
    if (error) throw error;
  });
  process.send?.(rate);
}

void main();
