/** A latitude or longitude as texts hold it. One with fewer decimals is too coarse to be a place. */
const COORDINATE = /-?\d{1,3}\.\d{4,}/g;

/**
 * A text without what tells of people, their places and their keys, cut to the limit. Links go first, with the tokens
 * in them, and coordinates before the numbers that they would pass for.
 */
export function scrubText(text: string, limit: number): string {
  return (
    text
      .replace(/\b(?:https?|wss?):\/\/[^\s"'<>)]+/gi, '[link]')
      .replace(/eyJ[\w-]*\.[\w-]+\.[\w-]*/g, '[token]')
      .replace(/(token=|bearer\s+)[^\s"&<>)]+/gi, '$1[token]')
      // Takes each run of letters once. Looking for an address from every letter takes minutes in a long text.
      .replace(/[\w.%+-]+(@[a-z\d.-]+\.[a-z]{2,})?/gi, (run, host) => (host ? '[email]' : run))
      .replace(/[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/gi, '[id]')
      .replace(COORDINATE, '[coordinate]')
      .replace(/\+?\d[\d ()-]{6,}\d/g, '[number]')
      .replace(/"[^"]*"/g, '"[text]"')
      .replace(/=\([^)]*\)/g, '=([value])')
      .slice(0, limit)
      .replace(/[\0\ud800-\udfff]/gu, '') // no database takes a NUL or half an emoji, which a cut can leave
  );
}

/** `words` cleans every text, `event` only coordinates, until it comes to where an event holds words. */
type Depth = 'event' | 'words';

const LONGEST = 8192;

/** A copy of an event for the crash-reporting service, or of a note of what led to one, without anything private. */
export const scrubForSentry = <Part extends object>(part: Part): Part => clean(part, 'event') as Part;

/** `copies` holds what was met already: what a console was given can contain itself. */
function clean(value: unknown, depth: Depth, copies = new Map<object, unknown>()): unknown {
  if (typeof value === 'string') {
    return depth === 'words' ? scrubText(value, LONGEST) : value.replace(COORDINATE, '[coordinate]');
  }
  if (typeof value === 'number') return String(value).search(COORDINATE) < 0 ? value : '[coordinate]';
  if (typeof value !== 'object' || value === null) return value;
  if (copies.has(value)) return copies.get(value);
  if (Array.isArray(value)) {
    const list: unknown[] = [];
    copies.set(value, list);
    for (const entry of value) list.push(clean(entry, depth, copies));
    return list;
  }
  if (!isPlain(value)) return clean(String(value), 'words');
  const copy: Record<string, unknown> = {};
  copies.set(value, copy);
  for (const [key, part] of Object.entries(value)) {
    const turns = depth === 'event' && holdsWords(key, part);
    copy[key.replace(COORDINATE, '[coordinate]')] = turns ? clean(part, 'words') : clean(part, depth, copies);
  }
  return copy;
}

const holdsWords = (key: string, part: unknown) =>
  /^(data|extra)$/.test(key) || (typeof part === 'string' && /^(message|value|formatted)$/.test(key));

/** An error, an element of a page and the like lead to half the app. Their text says enough. */
function isPlain(value: object): boolean {
  const parent: unknown = Object.getPrototypeOf(value);
  return parent === null || Object.getPrototypeOf(parent) === null;
}
