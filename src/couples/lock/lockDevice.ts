import { report } from '@/backend/client/report';
import { fieldsIn, textOf } from '@/backend/models/fields';
import { biometrics } from '@/platform/kept/biometrics';
import { findCouplesLock } from '@/platform/kept/couplesLock';
import type { CouplesLock } from '@/platform/kept/couplesLock.types';
import { randomBytes } from '@/platform/kept/random';
import { secrets } from '@/platform/kept/secrets';
import { bytesOf, hexOf, makeRecord, parseRecord, type PinRecord, verifyPin } from './pin';
import { afterFailure, type LockTries, NO_TRIES, parseTries, waitLeft } from './tries';

// They belong to the phone: a sign-out leaves them, or it would open the room to whoever holds it.
const SALT = 'velmora.couplesLock.salt';
const LOCK = 'velmora.couplesLock.v1';
const TRIES = 'velmora.couplesLock.tries';

/** The lock of the couple's room on this phone. */
export type LockConfig = {
  /** Whose lock it is. It is on for nobody else. */
  user: string;
  record: PinRecord;
  /** Whether a finger or a face opens the room, too. */
  bio: boolean;
  /** The sign-in in which the PIN was forgotten. With the next one there is no lock any more. */
  endsWith?: string;
};

/** "wait" when a wait runs, also one that this try has started. */
export type TryResult = { ok: true } | { ok: false; why: 'wait' | 'wrong'; tries: LockTries };

/** Null when there is no lock, or one that can't be understood. Fails when the keystore does. */
export async function readConfig(): Promise<LockConfig | null> {
  const { user, record, bio, endsWith } = fieldsIn(await secrets.read(LOCK));
  const owner = textOf(user);
  const proof = parseRecord(record);
  const config = owner && proof && { user: owner, record: proof, bio: bio === true };
  return config ? { ...config, endsWith: textOf(endsWith) ?? undefined } : null;
}

export const readTries = async (): Promise<LockTries> => parseTries(fieldsIn(await secrets.read(TRIES)));

const writeConfig = (config: LockConfig) => secrets.write(LOCK, JSON.stringify(config));

const writeTries = (tries: LockTries) =>
  tries.failures === 0 && tries.until === 0 ? secrets.remove(TRIES) : secrets.write(TRIES, JSON.stringify(tries));

/** The phone keeps one salt for all its locks. */
async function installSalt(): Promise<Uint8Array> {
  const kept = await secrets.read(SALT);
  if (kept && /^[\da-f]{32}$/.test(kept)) return bytesOf(kept);
  const salt = randomBytes(16);
  await secrets.write(SALT, hexOf(salt));
  return salt;
}

export async function saveLock(user: string, pin: string, bio: boolean): Promise<LockConfig> {
  const config = { user, record: await makeRecord(pin, await installSalt()), bio };
  await writeConfig(config);
  await writeTries(NO_TRIES);
  return config;
}

export async function changeLock(config: LockConfig, change: Partial<LockConfig>): Promise<LockConfig> {
  const changed = { ...config, ...change };
  await writeConfig(changed);
  return changed;
}

export async function clearLock(): Promise<void> {
  await secrets.remove(LOCK);
  await secrets.remove(TRIES);
  setLockedRoom(null);
}

/** Checks a PIN and counts it when it is wrong. While a wait runs nothing is checked. One try at a time. */
export async function tryPin({ record }: LockConfig, pin: string, now = Date.now()): Promise<TryResult> {
  const before = await readTries();
  if (waitLeft(before, now) > 0) return { ok: false, why: 'wait', tries: before };
  if (await verifyPin(pin, record)) {
    await writeTries(NO_TRIES);
    return { ok: true };
  }
  const tries = afterFailure(before, now);
  await writeTries(tries);
  return { ok: false, why: waitLeft(tries, now) > 0 ? 'wait' : 'wrong', tries };
}

/** Whether the phone can ask for a finger or a face. */
export async function canUseBiometrics(): Promise<boolean> {
  try {
    return await biometrics.isReady();
  } catch (error) {
    report(error, 'couplesLock.bio.check');
    return false;
  }
}

/** Asks for a finger or a face, and answers whether it was the right one. */
export async function askBiometrics(message: string): Promise<boolean> {
  try {
    const answer = await biometrics.confirm({ message, instead: 'Use PIN' });
    if (answer === 'failed') throw new Error('The phone could not ask.');
    if (answer === 'confirmed') await writeTries(NO_TRIES);
    return answer === 'confirmed';
  } catch (error) {
    report(error, 'couplesLock.bio.ask');
    return false;
  }
}

/** Never fails: the room works on a phone that can't do as it is told. */
async function tellPhone(where: string, tell: (lock: CouplesLock) => unknown): Promise<void> {
  try {
    await tell(findCouplesLock());
  } catch (error) {
    report(error, where);
  }
}

/** Tells the phone which room is locked; null when none is. */
export const setLockedRoom = (roomId: string | null): void =>
  void tellPhone('couplesLock.room', (lock) => lock.setLockedRoom(roomId));

let holds = 0;
const setSecure = (on: boolean) => void tellPhone('couplesLock.secure', (lock) => lock.setSecure(on));

/** Keeps the window out of screenshots and the list of recent apps until all who hold it have let go. */
export function holdSecure(): () => void {
  if (++holds === 1) setSecure(true);
  let isHeld = true;
  return () => {
    if (!isHeld) return;
    isHeld = false;
    if (--holds === 0) setSecure(false);
  };
}
