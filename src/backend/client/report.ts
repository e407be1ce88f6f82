import { config } from '@/platform/device/config';
import { crashReports } from '@/platform/device/crashReports';
import { crashStore } from '@/platform/device/crashStore';
import { device } from '@/platform/device/device';
import { createCrashQueue } from './crashQueue';
import { isFault } from './humanError';
import { type CrashRecord, toCrash } from './crashRecord';

const facts = { platform: device.androidVersion && 'android', version: config.version };

/** How records reach the backend. The client reports failures itself, so it is handed in when the app starts. */
let deliver: ((batch: CrashRecord[]) => Promise<void>) | null = null;

export const crashes = createCrashQueue({
  async send(batch) {
    if (!deliver) throw new Error('not started');
    await deliver(batch);
  },
  store: {
    load() {
      const list: unknown = JSON.parse(crashStore.read() ?? '[]');
      return Array.isArray(list) ? list : [];
    },
    save: (list) => crashStore.write(JSON.stringify(list)),
  },
});

export function deliverCrashesBy(way: typeof deliver) {
  deliver = way;
}

/**
 * Tells the developers of a failure that the user need not hear about, or besides telling them. `where` names the area
 * and the action, as in "push.wake". Never fails.
 */
export function report(error: unknown, where: string): void {
  console.error(`[velmora] ${where}:`, error);
  if (!isFault(error)) return;
  crashReports.capture(error, where);
  record(error, where, false);
}

/** Reports what a promise fails with and goes on, as in `.catch(reported('sounds.save'))`. */
export const reported = (where: string) => (error: unknown) => report(error, where);

/** Does what may fail without stopping anything, such as a sound, and reports when it has. */
export function attempt(where: string, act: () => void): void {
  try {
    act();
  } catch (error) {
    report(error, where);
  }
}

/** Queues an error for the backend alone. */
export function record(error: unknown, where: string, fatal: boolean): void {
  try {
    crashes.add(toCrash(error, where, fatal, facts));
  } catch {
    // An error that can't even be read as text.
  }
}
