import { ask } from './ask';
import { serverClock } from './serverClock';
import { supabase } from './supabase';

/** Measures how far `serverNow` is from the phone's clock, unless that was done lately. Never fails. */
export const syncServerClock = (): Promise<void> => serverClock.sync(() => ask(supabase.rpc('server_now')));
