import { storage } from '@/platform/kept/storage';

/**
 * Holds how the last session on this phone ended: '1' when that came from elsewhere, or the id of the sign-in that the
 * user ended here. Nothing from the next sign-in on. It outlives the wipe, for the welcome screen and the next start.
 */
const LAST_SIGN_OUT = 'velmora.session.endedElsewhere';
const ELSEWHERE = '1';
/** Begins the note of a sign-out that leaves everything on the phone, for the same person to come back to. */
const KEPT = 'kept ';

export const SIGNED_OUT_ELSEWHERE =
  'You were signed out on this phone. That happens when you end it from Devices on another phone, or when the sign-in runs out. Sign in again to carry on.';

/** Holds when the phone can't store it. */
let wasElsewhere = false;
let last = Promise.resolve();

const read = () => storage.read(LAST_SIGN_OUT).catch(() => null);

/** Whoever asks hears of all that was noted before. Never fails. */
const inOrder = (note: () => Promise<void>) => (last = last.then(note).catch(() => {}));

/**
 * A session ended without this window having asked for it. The user may have signed out here all the same: in another
 * window, or just before the app was closed.
 */
export const noteSignedOutElsewhere = (): Promise<void> =>
  inOrder(async () => {
    if (((await read()) ?? ELSEWHERE) !== ELSEWHERE) return;
    wasElsewhere = true;
    await storage.write(LAST_SIGN_OUT, ELSEWHERE);
  });

/**
 * The user signs out here. To be noted before anything else: other windows hear at once when the session ends, and an app
 * that is closed before that must not open the account again.
 */
export const noteSignedOutHere = (signIn: string, keepsPhone = false): Promise<void> =>
  inOrder(async () => {
    wasElsewhere = false;
    await storage.write(LAST_SIGN_OUT, keepsPhone ? KEPT + signIn : signIn);
  });

/** Whether the user has signed out of this sign-in, although the phone still holds it. */
export async function wasSignedOutHere(signIn: string): Promise<boolean> {
  await last;
  return [signIn, KEPT + signIn].includes((await read()) ?? '');
}

/** Whether the phone keeps what it holds, until somebody signs in again. */
export async function isPhoneKept(): Promise<boolean> {
  await last;
  return (await read())?.startsWith(KEPT) ?? false;
}

export async function wasSignedOutElsewhere(): Promise<boolean> {
  await last;
  return wasElsewhere || (await read()) === ELSEWHERE;
}

/** Somebody is signed in again. */
export const clearSignedOutElsewhere = (): Promise<void> =>
  inOrder(async () => {
    wasElsewhere = false;
    await storage.remove(LAST_SIGN_OUT);
  });
