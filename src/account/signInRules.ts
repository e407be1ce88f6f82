import type { SignInSetup } from './AuthContext';

/** The fewest and the most digits of a code from an e-mail. */
export const CODE_LEN = 6;
export const CODE_MAX = 10;
/** Seconds before another code may be asked for. */
const RESEND_S = 60;
export const PASSWORD_MIN = 6;

/** Null unless every field is there and is a yes or a no. */
export function setupOf(data: unknown): SignInSetup | null {
  const { existing, email_proved, has_password, done } = Object(data) as Record<string, unknown>;
  const setup = { existing, email_proved, has_password, done };
  return Object.values(setup).every((field) => typeof field === 'boolean') ? (setup as SignInSetup) : null;
}

/** What somebody still owes before they can use their account. */
export function setupStep({ done, email_proved, has_password }: SignInSetup): 'code' | 'password' | null {
  if (done) return null;
  if (!email_proved) return 'code';
  return has_password ? null : 'password';
}

export const normalEmail = (text: string): string => text.trim().toLowerCase();
export const plausibleEmail = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text.trim());

export const cleanCode = (text: string): string => text.replace(/\D/g, '').slice(0, CODE_MAX);
export const codeComplete = (text: string): boolean =>
  /^\d+$/.test(text) && text.length >= CODE_LEN && text.length <= CODE_MAX;

export const passwordLongEnough = (password: string): boolean => password.length >= PASSWORD_MIN;

/** Whole seconds before another code may be asked for. The times are in milliseconds. */
export function resendWait(sentAt: number | null | undefined, now: number, wait = RESEND_S): number {
  if (sentAt == null || !Number.isFinite(sentAt)) return 0;
  const left = wait - Math.floor((now - sentAt) / 1000);
  return Math.min(Math.max(left, 0), wait);
}
