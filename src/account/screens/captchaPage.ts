/** What the captcha page says. */
type CaptchaMessage = { type: 'token'; token: string } | { type: 'expired' | 'error' | 'interactive' };

/** Null for whatever is no message of the captcha page. */
export function captchaMessageOf(text: string): CaptchaMessage | null {
  const { type, token } = Object(parsed(text)) as Record<string, unknown>;
  if (type === 'expired' || type === 'error' || type === 'interactive') return { type };
  const isToken = type === 'token' && typeof token === 'string' && token.length > 10 && token.length < 4096;
  return isToken ? { type, token } : null;
}

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

/** Where a page comes from, as in "https://velmora.example"; null unless it came over a secure connection. */
export const secureOrigin = (address: string): string | null =>
  /^https:\/\/[^/?#]+/i.exec(address)?.[0].toLowerCase() ?? null;
