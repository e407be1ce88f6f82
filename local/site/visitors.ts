import { networkInterfaces } from 'node:os';

/**
 * Whether a page was asked for under a name of this machine, or under one of the names that were configured.
 * A web site can let its own name lead here, and would then read what it wants; it can't do so under these names.
 */
export function isOwnHost(origin: string, configured: readonly string[]): boolean {
  const host = new URL(origin).hostname.replace(/^\[|\]$/g, '');
  return (
    host === 'localhost' ||
    host.endsWith('.localhost') ||
    /^127\.\d+\.\d+\.\d+$/.test(host) ||
    host === '::1' ||
    configured.includes(host) ||
    Object.values(networkInterfaces()).some((addresses) => addresses?.some(({ address }) => address === host))
  );
}
