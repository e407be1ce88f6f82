/**
 * Names the sign-in that a token belongs to. It stays through every refresh, and no other sign-in ever has it. A token
 * that can't be read names itself.
 */
export function signInId(accessToken: string): string {
  try {
    const claims = (accessToken.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/');
    const padded = claims.padEnd(Math.ceil(claims.length / 4) * 4, '=');
    return String(JSON.parse(atob(padded)).session_id ?? accessToken);
  } catch {
    return accessToken;
  }
}
