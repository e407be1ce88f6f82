export const UNKNOWN = "That code doesn't work. Check it, or ask them for a new one.";
export const TOO_MANY = 'Too many tries with codes. Wait a few minutes, then try again.';

/** The backend counts the tries, or somebody could find codes by guessing. */
export const isTooOften = (error: unknown): boolean =>
  error instanceof Error && /code_rate_limited|peek_rate_limited/.test(error.message);
