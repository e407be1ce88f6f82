export type ScannedCode = { kind: 'person' | 'circle'; code: string };

const LINK = /^(https?:\/\/[^/?#]+)\/([cj])\/([a-z\d-]{4,32})\/?$/i;

/** The code of a link to the app's own site, given as its origin; null for any other text. */
export function parseScanned(text: string, site: string): ScannedCode | null {
  const [, origin = '', path, code = ''] = LINK.exec(text.trim()) ?? [];
  // The host alone may be written in capitals.
  const isOurs = origin.toLowerCase() === site.toLowerCase() && origin.startsWith('http');
  if (!isOurs || (path !== 'c' && path !== 'j')) return null;
  return { kind: path === 'c' ? 'person' : 'circle', code: code.replaceAll('-', '').toUpperCase() };
}
