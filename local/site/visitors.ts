import { isIP } from 'node:net';
import { hostname } from 'node:os';

/**
 * Whether a page was asked for by an address in digits, a name that only this machine has, or the name that was `given`.
 * A web site can let any name of its own lead here, and would then read what it wants; it can't do so under these.
 */
export function isOwnHost(origin: string, given: string): boolean {
  const host = new URL(origin).hostname.replace(/^\[|\]$/g, '');
  const names = ['localhost', hostname(), `${hostname()}.local`, given].map((name) => name.toLowerCase());
  return isIP(host) > 0 || host.endsWith('.localhost') || names.includes(host);
}
