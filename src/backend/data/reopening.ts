import { storage } from '@/platform/kept/storage';

const KEY = 'velmora.reopen';

/** A restart takes no longer. A later start is the user's own. */
const WITHIN_MS = 30_000;

/** Has the next start open this path, if it comes at once. */
export const noteReopening = (path: string): Promise<void> => storage.write(KEY, `${Date.now()} ${path}`);

export const forgetReopening = (): Promise<void> => storage.remove(KEY);

let asked: Promise<string | null> | undefined;

/**
 * The path to open when this run of the app follows a restart that the app asked for itself; null for any other start.
 * The phone goes on naming the link and the notification that once opened the app, and after such a restart both are past.
 */
export const reopenedAt = (): Promise<string | null> => (asked ??= take().catch(() => null));

async function take(): Promise<string | null> {
  const [, at, path = null] = /^(\d+) (\/.*)$/s.exec((await storage.read(KEY)) ?? '') ?? [];
  if (path === null) return null;
  await forgetReopening();
  const age = Date.now() - Number(at);
  return age >= 0 && age <= WITHIN_MS ? path : null;
}
