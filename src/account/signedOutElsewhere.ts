import { storage } from '@/platform/storage';

/** How the last session ended: '1' elsewhere, '0' by the user here. It outlives the wipe, for the welcome screen. */
const ENDED_ELSEWHERE = 'velmora.session.endedElsewhere';

export const SIGNED_OUT_ELSEWHERE =
  'You were signed out on this phone. That happens when you end it from Devices on another phone, or when the sign-in runs out. Sign in again to carry on.';

let isNoted = false;
let last = Promise.resolve();

/** Whoever asks hears of all that was noted before. Never fails. */
const inOrder = (note: () => Promise<void>) => (last = last.then(note).catch(() => {}));

/**
 * A session ended without this window having asked for it. The user may have signed out here all the same: in another
 * window, or just before the app was closed.
 */
export const noteSignedOutElsewhere = (): Promise<void> =>
  inOrder(async () => {
    if ((await storage.read(ENDED_ELSEWHERE).catch(() => null)) === '0') return;
    isNoted = true;
    await storage.write(ENDED_ELSEWHERE, '1');
  });

/** The user signs out here. To be noted before the session ends, which other windows hear at once. */
export const noteSignedOutHere = (): Promise<void> =>
  inOrder(async () => {
    isNoted = false;
    await storage.write(ENDED_ELSEWHERE, '0');
  });

export async function wasSignedOutElsewhere(): Promise<boolean> {
  await last;
  return isNoted || (await storage.read(ENDED_ELSEWHERE).catch(() => null)) === '1';
}

export const clearSignedOutElsewhere = (): Promise<void> =>
  inOrder(async () => {
    isNoted = false;
    await storage.remove(ENDED_ELSEWHERE);
  });
