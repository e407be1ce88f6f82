import { reported } from '@/backend/client/report';
import { fieldsIn } from '@/backend/models/fields';
import { storage } from '@/platform/kept/storage';
import { normalEmail } from '../signInRules';

const keyOf = (userId: string) => `velmora.signup.sent.${userId}`;

/** When this phone last had a code sent to an account, in milliseconds. Never ahead of now: the clock may have been. */
export async function readSentAt(userId: string): Promise<number | null> {
  const text = await storage.read(keyOf(userId)).catch(() => null);
  return text === null ? null : Math.min(Number(text), Date.now());
}

export const keepSentAt = (userId: string, sentAt: number): Promise<void> =>
  storage.write(keyOf(userId), String(sentAt)).catch(reported('verify.sent.write'));

/** What somebody who isn't signed in has a code sent for. Each has its last address, wiped with the account. */
export type CodePurpose = 'signUp' | 'reset';

const lastOf = (purpose: CodePurpose) => `velmora.code.${purpose}`;

/** When the last code went to this address, in milliseconds; null when it went to another one. */
export async function readSentTo(purpose: CodePurpose, email: string): Promise<number | null> {
  const { to, at } = fieldsIn(await storage.read(lastOf(purpose)).catch(() => null));
  return to === normalEmail(email) && typeof at === 'number' ? Math.min(at, Date.now()) : null;
}

export const keepSentTo = (purpose: CodePurpose, email: string, at: number): Promise<void> =>
  storage.write(lastOf(purpose), JSON.stringify({ to: normalEmail(email), at })).catch(reported('code.sent.write'));

export const forgetSentTo = (purpose: CodePurpose): Promise<void> => storage.remove(lastOf(purpose)).catch(() => {});
