import { reported } from '@/backend/client/report';
import { clearMark, currentOwner, readMark, setOwner, writeMark } from '@/backend/data/owner';
import { needsWipe } from '@/backend/models/owner';
import { clearAppearance } from '@/design/theme/clearAppearance';
import { deleteDatabases } from '@/platform/kept/database';
import { files } from '@/platform/files/files';
import { notifications } from '@/platform/background/notifications';
import { secrets } from '@/platform/kept/secrets';
import { storage } from '@/platform/kept/storage';
import { cancelAllUploads, dropAllFiles, wipeLocalCache } from '@/rooms/localData';
import { createTurns } from '@/turns';
import { isPhoneKept } from './lastSignOut';
import { clearings } from './leaving';
import { forgetAll, remember } from './rememberedFields';

/**
 * How the keys of texts and secrets begin that belong to the phone, whoever uses it. Everything else that is stored goes
 * with whoever leaves: a new subject needs no line here, unless something of it is to stay.
 */
const OF_THE_PHONE = [
  'sb-', // the session, which may be the next person's already
  'velmora.session.',
  'velmora.account.owner', // goes last
  'velmora.appearance', // has a step of its own
  'velmora.stored.', // notes of secrets and databases, which take them along
  'velmora.browser',
  'velmora.push.',
  'velmora.crashes',
  'velmora.sounds',
  'velmora.gameSound',
  'velmora.speed.',
  'velmora.homePrefs.',
  'velmora.onboarding.hello',
  'velmora.stayAwake.asked',
  'velmora.widget.uncleared', // the home screen may still show whoever has left
  'velmora.signup.sent.', // names only ids, and spares who comes back a code that would be refused
  'velmora.couplesLock.',
];

const goes = (key: string) => !OF_THE_PHONE.some((beginning) => key.startsWith(beginning));

/** The owner's mark goes last: while it is there, the next start wipes what an interrupted wipe has left. */
const STEPS: readonly (() => Promise<unknown>)[] = [
  forgetAll,
  removeTexts,
  cancelAllUploads,
  dropAllFiles,
  async () => (await import('@/platform/pictures/movingPicture')).forgetPictures(), // before its folder goes under it
  async () => (await import('@/platform/pictures/video')).forgetVideos(),
  emptyCache,
  () => files.remove(files.documents),
  wipeLocalCache,
  clearAbove,
  deleteDatabases,
  removeSecrets,
  dismissNotifications,
  clearAppearance,
  clearMark,
];

/** Removes from the phone whatever belongs to an account. Never fails: each step runs, however the ones before went. */
export async function forgetAccountData(): Promise<void> {
  for (const step of STEPS) await step().catch(tellOfRest);
}

/** Nobody would notice otherwise that something is still there. */
const tellOfRest = reported('auth.wipe');
const each = (removals: Promise<unknown>[]) => Promise.all(removals.map((removal) => removal.catch(tellOfRest)));

async function clearAbove() {
  await each(clearings.map(async (load) => (await load())()));
}

async function removeTexts() {
  const keys = await storage.keys('');
  await storage.remove(...keys.filter(goes));
}

async function removeSecrets() {
  const keys = await secrets.keys();
  await each(keys.filter(goes).map(secrets.remove));
}

/** Also where the phone is kept for whoever left it: the next person to hold it could read them without signing in. */
export async function dismissNotifications(): Promise<void> {
  const shown = await notifications.shown();
  await each(shown.map(({ id }) => notifications.dismiss(id)));
}

/** In the phone's cache folder: what the app has unpacked of itself, and crash reports that wait to be sent. */
const OF_THE_APP = /\/(ExponentAsset-[^/]*|sentry\/?)$/;

/** Every photo that was picked, taken or shown is there, also as it was before it was cut. */
async function emptyCache() {
  const cached = await files.list(files.cache);
  await each(cached.filter((path) => !OF_THE_APP.test(path)).map((path) => files.remove(path)));
}

/** What is stored then belongs to nobody. Never fails. */
export async function wipeAccount(): Promise<void> {
  setOwner(null);
  await writeMark(''); // nobody's: what still runs for whoever left may store nothing more
  await forgetAccountData();
}

/** The auth client removes its session before it tells of the end. */
const isSessionStored = async () => (await storage.keys('sb-')).some((key) => key.endsWith('-auth-token'));

/** People arrive at the phone and leave it one after the other, so that no wipe meets the data of the next one. */
export const inTurn = createTurns();

/** Keeps the address of somebody who signed in, for the next time. A wipe of whoever was here before comes first. */
export const rememberEmail = (email: string): Promise<void> => inTurn(() => remember('lastEmail', email));

/**
 * Wipes the phone after a sign-out, unless it is kept for whoever left, or the next person is there already: they found it
 * wiped. In a browser they may be there in another window, and this one hears of both late. Then there is a session again,
 * or the mark names somebody else than who left.
 */
export const wipeAfterSignOut = (left: string | null = null): Promise<void> =>
  inTurn(async () => {
    const isMarked = left !== null && needsWipe(await readMark(), left);
    const isNextHere = currentOwner() !== null || isMarked || (await isSessionStored());
    if (!isNextHere && !(await isPhoneKept())) await wipeAccount();
  });
