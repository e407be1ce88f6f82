import { signInSentences as say } from './signInSentences';

/** The backend's refusal, as far as it says anything. */
type Refusal = { message?: string; status?: number } | null | undefined;

const read = (refusal: Refusal) => ({ status: refusal?.status, said: refusal?.message?.toLowerCase() ?? '' });

/** Why a code was refused, if it was. For a 403 ask here before `humanError`, which knows no codes. */
export function codeRefusal(refusal: Refusal): string | null {
  const { status, said } = read(refusal);
  if (status === 429 || /rate limit|too many|only request this after/.test(said)) return say.codeTooMany;
  if (said.includes('expired')) return said.includes('invalid') ? say.codeWrongOrExpired : say.codeExpired;
  return status === 403 || /invalid|token|otp/.test(said) ? say.codeWrong : null;
}

/** Why no code was sent. */
export function sendRefusal(refusal: Refusal): string | null {
  const { status, said } = read(refusal);
  if (status === 429 || /rate limit|too many|only request this after|security purposes/.test(said)) {
    return say.sendTooSoon;
  }
  return /signups? (are )?not allowed|signups? (is |are )?disabled/.test(said) ? say.noNewAccounts : null;
}

/** Why a password could not be changed. */
export const passwordRefusal = (refusal: Refusal): string | null =>
  read(refusal).said.includes('reauthenticat') ? say.proveAgain : null;
