import { report } from '@/backend/client/report';
import { clearMark, currentOwner, readMark, setOwner } from '@/backend/data/owner';
import { needsWipe } from '@/backend/models/owner';
import { clearAppearance } from '@/design/theme/clearAppearance';
import { files } from '@/platform/files';
import { storage } from '@/platform/storage';
import { cancelAllUploads, dropAllFiles, wipeLocalCache } from '@/rooms/localData';
import { forgetAll, remember } from './rememberedFields';

/** Drafts, what waits to be sent, and how far each user has come, whoever wrote them. */
const OF_ACCOUNTS = ['velmora.draft.', 'velmora.outbox.', 'velmora.journey.'];

/** The owner's mark goes last: while it is there, the next start wipes what an interrupted wipe has left. */
const STEPS: readonly (() => Promise<unknown>)[] = [
  forgetAll,
  removeStoredTexts,
  cancelAllUploads,
  dropAllFiles,
  emptyCache,
  wipeLocalCache,
  async () => (await import('@/couples/secret/wipeSecretData')).wipeSecretData(),
  clearMark,
];

/** Removes from the phone whatever belongs to an account. Never fails: each step runs, however the ones before went. */
export async function forgetAccountData(): Promise<void> {
  for (const step of STEPS) {
    try {
      await step();
    } catch {}
  }
}

async function removeStoredTexts() {
  const keys = await Promise.all(OF_ACCOUNTS.map((prefix) => storage.keys(prefix)));
  await storage.remove(...keys.flat());
}

/** In the phone's cache folder: what the app has unpacked of itself, and crash reports that wait to be sent. */
const OF_THE_APP = /\/(ExponentAsset-[^/]*|sentry\/?)$/;

/** Every photo that was picked, taken or shown is there, also as it was before it was cut. */
async function emptyCache() {
  const cached = await files.list(files.cache);
  await Promise.allSettled(cached.filter((path) => !OF_THE_APP.test(path)).map((path) => files.remove(path)));
}

/** The same, and how the app looked. What is stored then belongs to nobody. */
export async function wipeAccount(): Promise<void> {
  setOwner(null);
  try {
    await forgetAccountData();
    await clearAppearance();
  } catch (error) {
    report(error, 'auth.wipe');
  }
}

let last: Promise<unknown> = Promise.resolve();

/** People arrive at the phone and leave it one after the other, so that no wipe meets the data of the next one. */
export function inTurn<T>(work: () => Promise<T>): Promise<T> {
  const done = last.then(work);
  last = done.catch(() => {});
  return done;
}

/** Keeps the address of somebody who signed in, for the next time. A wipe of whoever was here before comes first. */
export const rememberEmail = (email: string): Promise<void> => inTurn(() => remember('lastEmail', email));

/**
 * Wipes the phone after a sign-out, unless the next person is there already: they found it wiped. In a browser they may
 * be there in another window, and this one hears of both late. Then the mark names somebody else than who left.
 */
export const wipeAfterSignOut = (left: string | null = null): Promise<void> =>
  inTurn(async () => {
    const isNextHere = currentOwner() !== null || (left !== null && needsWipe(await readMark(), left));
    if (!isNextHere) await wipeAccount();
  });
