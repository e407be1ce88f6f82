/*
 * Connects the queue of error records with the backend and, if an address is configured, with the
 * crash-reporting service. Uncaught errors go into the queue through `record`, and `deliver` sends
 * batches out of it once somebody is signed in.
 */
import { config } from '@/platform/device/config';
import { crashReports } from '@/platform/device/crashReports';
import { onUncaughtError } from '@/platform/device/uncaughtErrors';
import { ask, BackendError } from './ask';
import type { CrashRecord } from './crashRecord';
import { crashes, deliverCrashesBy, record } from './report';
import { scrubForSentry } from './scrub';
import { supabase } from './supabase';

let isStarted = false;
/**
 * Kept apart from `isStarted`, so a later call can try the service again without adding the
 * listeners twice.
 */
let hasService = false;

/** Sends what `report` has queued, now and at every sign-in, and starts the crash-reporting service if there is one. */
export function startObservability(): void {
  if (!isStarted) {
    isStarted = true;
    deliverCrashesBy(deliver);
    void crashes.restore();
    supabase.auth.onAuthStateChange((event) => {
      if (event === 'SIGNED_IN') void crashes.flush();
    });
    onUncaughtError((error, fatal) => record(error, 'global', fatal));
  }
  if (!hasService && config.sentryDsn) void startService(config.sentryDsn);
}

async function deliver(batch: CrashRecord[]) {
  const { data } = await supabase.auth.getSession();
  // Throwing tells the queue that the batch was not delivered, so it is kept for a later flush.
  if (!data.session) throw new Error('signed out');
  try {
    await ask(supabase.rpc('log_errors', { batch }));
  } catch (error) {
    // A batch answered with 400 would be refused every time and block those behind it. Any other
    // failure may pass, so it is thrown on.
    if (!(error instanceof BackendError) || error.status !== 400) throw error;
    console.error("[velmora] The backend can't read these reports, so they are dropped:", error);
  }
}

async function startService(address: string) {
  // Set before the wait, so a second call meanwhile starts no second service.
  hasService = true;
  try {
    await crashReports.start({ address, environment: config.variant, scrub: scrubForSentry });
  } catch (error) {
    hasService = false;
    console.error('[velmora] The service did not start, crash reporting is OFF:', error);
  }
}
