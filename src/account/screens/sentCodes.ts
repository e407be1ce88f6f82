import { reported } from '@/backend/client/report';
import { storage } from '@/platform/storage';

const keyOf = (userId: string) => `velmora.signup.sent.${userId}`;

/** When this phone last had a code sent to an account, in milliseconds. A clock that was wrong can't put it ahead of now. */
export async function readSentAt(userId: string): Promise<number | null> {
  const text = await storage.read(keyOf(userId)).catch(() => null);
  return text === null ? null : Math.min(Number(text), Date.now());
}

export const keepSentAt = (userId: string, sentAt: number): Promise<void> =>
  storage.write(keyOf(userId), String(sentAt)).catch(reported('verify.sent.write'));
