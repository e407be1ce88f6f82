import { storage } from '@/platform/storage';

/** Outlives the wipe that follows such a sign-out, for the welcome screen to explain it. */
const ENDED_ELSEWHERE = 'velmora.session.endedElsewhere';

export const SIGNED_OUT_ELSEWHERE =
  'You were signed out on this phone. That happens when you end it from Devices on another phone, or when the sign-in runs out. Sign in again to carry on.';

let isNoted = false;

export async function noteSignedOutElsewhere(): Promise<void> {
  isNoted = true;
  await storage.write(ENDED_ELSEWHERE, '1').catch(() => {});
}

export async function wasSignedOutElsewhere(): Promise<boolean> {
  return isNoted || (await storage.read(ENDED_ELSEWHERE).catch(() => null)) === '1';
}

export async function clearSignedOutElsewhere(): Promise<void> {
  isNoted = false;
  await storage.remove(ENDED_ELSEWHERE).catch(() => {});
}
