import type { Links } from './links.types';

/** The page's address before the router changes it. One without a path is no link. */
const first = globalThis.location;
const opening = first && first.pathname + first.search !== '/' ? first.href : null;

/** The kinds of addresses that may be opened. Others, such as "javascript:", could run in the page. */
const outside = ['http:', 'https:', 'mailto:', 'tel:', 'sms:', 'geo:'];

export const links: Links = {
  opening: async () => opening,
  // A later link opens the page afresh.
  onLink: () => () => {},
  async open(address) {
    const { protocol } = new URL(address, location.href);
    if (!outside.includes(protocol)) throw new Error(`A page can't open ${protocol} addresses.`);
    window.open(address, '_blank', 'noopener');
  },
};
