import { useState } from 'react';
import type { AuthResult } from '../AuthContext';
import { resendWait } from '../signInRules';
import { type CodePurpose, forgetSentTo, keepSentTo, readSentTo } from './sentCodes';

/**
 * The code that `request` has sent to an address. Whoever leaves its screen and comes back finds it still good: the service
 * would refuse another one so soon.
 */
export function useMailedCode(
  purpose: CodePurpose,
  request: (email: string) => Promise<AuthResult>,
  firstSentAt: number | null = null,
) {
  const [sentAt, setSentAt] = useState(firstSentAt);
  return {
    /** In milliseconds; null when another one may be asked for at once. */
    sentAt,
    async send(email: string): Promise<AuthResult> {
      const last = await readSentTo(purpose, email);
      if (resendWait(last, Date.now()) > 0) {
        setSentAt(last);
        return { ok: true };
      }
      const result = await request(email);
      if (!result.ok) return result;
      const now = Date.now();
      setSentAt(now);
      await keepSentTo(purpose, email, now);
      return result;
    },
    /** A code serves only once. */
    async spend() {
      setSentAt(null);
      await forgetSentTo(purpose);
    },
  };
}

export type MailedCode = ReturnType<typeof useMailedCode>;
