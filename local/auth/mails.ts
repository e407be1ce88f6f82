/*
 * Writes the mail that carries a code: the purpose selects the wording, and writeMail fits code,
 * link and lifetime into one common text.
 */
import type { Mail } from '../mailbox';

/** What a code was sent for. */
export type Purpose = 'sign_in' | 'recovery' | 'email_change';

type Content = { to: string; purpose: Purpose; code: string; link: string; lifetime: number };

/**
 * `what` opens the subject as it stands and the first sentence with a small letter, so it has to
 * read well before both ': 123456' and 'is 123456'. A new purpose won't compile without its words
 * here.
 */
const WORDS: Record<Purpose, { what: string; does: string; otherwise: string }> = {
  sign_in: {
    what: 'Your Velmora code',
    does: 'Enter it in the app to sign in.',
    otherwise: 'If you did not ask for a code, you can ignore this e-mail. Nobody gets in without it.',
  },
  recovery: {
    what: 'Your code for a new Velmora password',
    does: 'Enter it in the app, then choose a new password.',
    otherwise: 'If you did not ask for this, you can ignore this e-mail. Your password stays as it is.',
  },
  email_change: {
    what: 'Your code for a new address at Velmora',
    does: 'Enter it in the app to change the address of your account. The other address got a code too; both are needed.',
    otherwise: 'If you did not ask for this, you can ignore this e-mail. Nothing changes.',
  },
};

export function writeMail({ to, purpose, code, link, lifetime }: Content): Omit<Mail, 'at'> {
  const { what, does, otherwise } = WORDS[purpose];
  const text = `Hello,

${what.charAt(0).toLowerCase()}${what.slice(1)} is ${code}.

${does} It works once, within ${inWords(lifetime)}, and only the newest code counts.

You can also open this link instead:
${link}

${otherwise}
`;
  return { to, subject: `${what}: ${code}`, text, code };
}

/**
 * Rounds down to whole minutes, but never below one: 90 seconds give 'one minute', 5400 give '90
 * minutes' and 7200 give '2 hours'.
 */
function inWords(seconds: number): string {
  const minutes = Math.max(1, Math.floor(seconds / 60));
  if (minutes % 60 !== 0) return minutes === 1 ? 'one minute' : `${minutes} minutes`;
  return minutes === 60 ? 'one hour' : `${minutes / 60} hours`;
}
