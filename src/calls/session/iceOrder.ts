/*
 * Sorts the ICE servers of a connection, or cuts them down to their relays. Both go through
 * `urlsOf`, as a server may give one address as text or several as a list.
 */
import type { IceServer } from '@/platform/sound/webrtc.types';

const urlsOf = ({ urls }: IceServer) => (typeof urls === 'string' ? [urls] : urls);
/**
 * Matches `turns:` addresses too.
 */
const isRelayUrl = (url: string) => url.startsWith('turn');

export const isRelay = (server: IceServer): boolean => urlsOf(server).some(isRelayUrl);

export function inOrder(list: readonly IceServer[], preferredDomain: string): IceServer[] {
  const domain = preferredDomain.toLowerCase();
  const isPreferred = (server: IceServer) => urlsOf(server).some((url) => url.toLowerCase().includes(domain));
  const place = (server: IceServer) => (!isRelay(server) ? 0 : isPreferred(server) ? 1 : 2);
  // Sorts a copy, as `sort` changes its own array. Servers of equal place keep their order.
  return [...list].sort((a, b) => place(a) - place(b));
}

/** What is left for a connection that must not show the phone's own addresses. */
export function relaysOnly(list: readonly IceServer[]): IceServer[] {
  return list.flatMap((server) => {
    const urls = urlsOf(server).filter(isRelayUrl);
    // The copy keeps the server's credentials, without which a relay is of no use.
    return urls.length > 0 ? [{ ...server, urls }] : [];
  });
}
