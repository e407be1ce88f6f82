import { errorSentences } from './errorSentences';

type ErrorKind = keyof typeof errorSentences | 'other';

function read(error: unknown) {
  const { message, code, context, status = Object(context).status } = Object(error) as Record<string, unknown>;
  return {
    message: String(message ?? error ?? ''),
    code: String(code ?? ''),
    status: status == null ? null : Number(status),
  };
}

/** How browsers, phones and the client say that no answer came. */
const NO_NETWORK =
  /network request failed|failed to fetch|fetch failed|failed to send a request|network ?error|ECONNRESET|ENOTFOUND/i;
const LATE = /timed? ?out/i;

/** What kind of failure it was. The first that fits decides: a captcha that timed out failed for want of a network. */
export function errorKind(error: unknown): ErrorKind {
  const { message, code, status } = read(error);
  if (status === 0 || NO_NETWORK.test(message) || LATE.test(message)) return 'offline';
  if (status === 429 || /rate limit|too many requests|only request this after/i.test(message)) return 'rate-limited';
  if (/captcha/i.test(message)) return 'captcha';
  if (status === 401 || /jwt expired|invalid jwt|refresh token|not signed in/i.test(message)) return 'session';
  if (message.includes('dark_writes_nothing')) return 'dark';
  if (code === '42501' || status === 403 || /row-level security|permission denied/i.test(message)) {
    return 'not-allowed';
  }
  return 'other';
}

/** Whether the backend has understood and said no. One in trouble answers too. */
export function isRefusal(error: unknown): boolean {
  const { code, status }: { code?: unknown; status?: unknown } = Object(error);
  if (!code || Number(status) >= 500) return false;
  return !['offline', 'rate-limited', 'session'].includes(errorKind(error));
}

/**
 * Whether the developers should hear of it. No answer comes to a phone without network, and to a page that is left; and
 * what still runs while somebody signs out is refused as nobody's.
 */
export function isFault(error: unknown): boolean {
  try {
    const { message, status } = read(error);
    return errorKind(error) !== 'session' && status !== 0 && !NO_NETWORK.test(message);
  } catch {
    return true; // it can't even be read as text
  }
}

/** The sentence to show for a failure: its kind's own, or else the caller's. */
export function humanError(error: unknown, fallback: string): string {
  const kind = errorKind(error);
  return kind === 'other' ? fallback : errorSentences[kind];
}

export const WRONG_EMAIL = "That email address doesn't look right. Check it and try again.";

/** What was wrong with a password, an address or a sign-up, as a fallback for `humanError`. */
export function authSentence(error: unknown): string | null {
  const { message } = read(error);
  const length = /at least (\d+) characters/i.exec(message)?.[1];
  if (length) return `Your password needs at least ${length} characters.`;
  if (/weak|pwned|easy to guess|known to be/i.test(message)) {
    return 'That password is too easy to guess. Choose a different one.';
  }
  if (/email not confirmed/i.test(message)) {
    return 'Confirm your email first. Open the link we sent you, then sign in.';
  }
  if (/invalid.*email|email.*invalid|unable to validate email/i.test(message)) {
    return WRONG_EMAIL;
  }
  if (/signups? (are )?not allowed|signups? (is |are )?disabled/i.test(message)) {
    return "New accounts can't be made right now.";
  }
  return null;
}
