type ScannedCode = { kind: 'person' | 'circle'; code: string };

const LINK = /^(https?:\/\/[^/?#]+)\/([cj])\/([a-z\d-]{4,32})\/?$/i;

/** The code of a link to the app's own site, given as its origin; null for any other text. */
export function parseScanned(text: string, site: string): ScannedCode | null {
  const [, origin = '', path, code = ''] = LINK.exec(text.trim()) ?? [];
  // The host alone may be written in capitals.
  const isOurs = origin.toLowerCase() === site.toLowerCase() && origin.startsWith('http');
  if (!isOurs || (path !== 'c' && path !== 'j')) return null;
  return { kind: path === 'c' ? 'person' : 'circle', code: code.replaceAll('-', '').toUpperCase() };
}

/** The code of the first such link in a longer text, as in an invitation that was pasted whole; null without one. */
export function codeLinkedIn(text: string, site: string): string | null {
  for (const word of text.split(/\s+/)) {
    const found = parseScanned(word.replace(/^[^\w]+|[^\w/]+$/g, ''), site);
    if (found) return found.code;
  }
  return null;
}
