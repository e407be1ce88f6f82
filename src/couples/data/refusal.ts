/** The bare word with which the backend refuses a game or a roll, as "blocked"; null for any other failure. */
export function refusal(error: unknown): string | null {
  const { message } = Object(error) as { message?: unknown };
  return /^[a-z_]+$/.exec(String(message ?? '').trim())?.[0] ?? null;
}
