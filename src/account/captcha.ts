import { createListeners } from '@/listeners';
import { config } from '@/platform/device/config';

/** The key that the captcha page asks its service with; null when this build goes without a captcha. */
export function captchaSiteKey(key: unknown = config.turnstileSiteKey): string | null {
  return typeof key === 'string' && /^[\w-]{10,100}$/.test(key) ? key : null;
}

let token: string | null = null;
const spent = createListeners();

/** Keeps the proof that a person is there until a request needs it. Null when it no longer holds. */
export function setCaptchaToken(next: string | null): void {
  token = next;
}

/** The proof for one request, at the moment it is sent. It serves once; without one the backend decides. */
export function takeCaptchaToken(): string | undefined {
  const taken = token;
  token = null;
  if (!taken) return undefined;
  spent.tell();
  return taken;
}

/** Tells whenever a new proof is needed. Answers the release. */
export const onCaptchaSpent = spent.add;
