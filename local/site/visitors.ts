import type { IncomingHttpHeaders } from 'node:http';
import { isIP } from 'node:net';
import { hostname, networkInterfaces } from 'node:os';

/**
 * Whether a page was asked for by an address in digits, a name that only this machine has, or the name that was `given`.
 * A web site can let any name of its own lead here, and would then read what it wants; it can't do so under these.
 */
export function isOwnHost(origin: string, given: string): boolean {
  const host = new URL(origin).hostname.replace(/^\[|\]$/g, '');
  const names = ['localhost', hostname(), `${hostname()}.local`, given].map((name) => name.toLowerCase());
  return isIP(host) > 0 || host.endsWith('.localhost') || names.includes(host);
}

/** Whether this machine itself asks, and not for somebody else: a proxy on it says for whom it does. */
export function isFromHere(ip: string, headers: IncomingHttpHeaders): boolean {
  const own = Object.values(networkInterfaces()).flatMap((faces) => faces ?? []);
  const isOwn = isThisMachine(ip) || own.some(({ address }) => address === ip);
  return isOwn && !PROXIES.some((name) => name in headers);
}

const PROXIES = ['forwarded', 'via', 'x-forwarded-for', 'x-forwarded-host', 'x-real-ip', 'cf-connecting-ip'];

/** Whether nobody beyond this machine can use an address. */
export const isThisMachine = (address: string): boolean => /^(127(\.\d+){3}|::1|localhost)$/i.test(address);
