import type { Call } from '../http';
import type { Settings } from '../settings';
import type { Context } from './context';

export const redirectOf = (context: Context, call: Call) =>
  redirectFor(context.settings.auth, context.origin(), call.query.get('redirect_to'));

/**
 * Where a mailed link leads in the end: to the address that was asked for when the project allows it, else to its site.
 * Anything else would let a stranger have somebody's session sent to a page of their own.
 */
export function redirectFor({ siteUrl, redirectUrls }: Settings['auth'], origin: string, wanted: string | null) {
  const site = siteUrl || origin;
  if (wanted === null || !URL.canParse(wanted)) return site;
  const url = new URL(wanted);
  url.hash = '';
  if (url.username || url.password) return site;
  const onSite = /^https?:$/.test(url.protocol) && url.hostname === new URL(site).hostname;
  return onSite || redirectUrls.some((allowed) => patternOf(allowed).test(url.href)) ? url.href : site;
}

/** `*` stands for anything but a dot or a slash, `**` for anything, `?` for one character. */
function patternOf(allowed: string): RegExp {
  const wildcards: Record<string, string> = { '**': '.*', '*': '[^./]*', '?': '[^./]' };
  const pattern = allowed.replace(/\*\*|[\\^$.*+?()[\]{}|]/g, (sign) => wildcards[sign] ?? `\\${sign}`);
  return new RegExp(`^${pattern}/?$`);
}
