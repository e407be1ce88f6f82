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

/** Where a code went, and when, in milliseconds. */
export type SentCode = { to: string; at: number };

/** The service takes a code for an hour. */
const GOOD_FOR_MS = 3_600_000;

async function readLast(purpose: CodePurpose): Promise<SentCode | null> {
  const { to, at } = fieldsIn(await storage.read(lastOf(purpose)).catch(() => null));
  if (typeof to !== 'string' || typeof at !== 'number') return null;
  const now = Date.now();
  if (at <= now) return { to, at };
  await keepSentTo(purpose, to, now); // the clock was ahead then, and the wait for another one would never end
  return { to, at: now };
}

/** The last code, while it is still good. */
export async function readGoodCode(purpose: CodePurpose): Promise<SentCode | null> {
  const last = await readLast(purpose);
  return last && Date.now() - last.at < GOOD_FOR_MS ? last : null;
}

/** When the last code went to this address, in milliseconds; null when it went to another one. */
export async function readSentTo(purpose: CodePurpose, email: string): Promise<number | null> {
  const last = await readLast(purpose);
  return last?.to === normalEmail(email) ? last.at : null;
}

export const keepSentTo = (purpose: CodePurpose, email: string, at: number): Promise<void> =>
  storage.write(lastOf(purpose), JSON.stringify({ to: normalEmail(email), at })).catch(reported('code.sent.write'));

export const forgetSentTo = (purpose: CodePurpose): Promise<void> => storage.remove(lastOf(purpose)).catch(() => {});
