const ENTITIES: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' };

/** What is written between tags or in an attribute, as a reader sees it. */
const readable = (text: string): string =>
  text
    .replace(/&(#x[\da-f]{1,6}|#\d{1,7}|[a-z]{2,5});/gi, (whole, name: string) => {
      if (!name.startsWith('#')) return ENTITIES[name.toLowerCase()] ?? whole;
      const code = /^#x/i.test(name) ? Number.parseInt(name.slice(2), 16) : Number(name.slice(1));
      return code <= 0x10ffff && !(code >= 0xd800 && code <= 0xdfff) ? String.fromCodePoint(code) : '';
    })
    .replace(/[\p{Cc}\s]+/gu, ' ')
    .trim();

/** It begins at the start of a name alone: from each of its letters, a name of half a million would take minutes. */
const ATTRIBUTE = /(?<![\w:-])([\w:-]+)=(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g;

/** The title, the picture and the site that a page names. Whatever the markup is, this takes one way through it. */
export function headOf(html: string): { title: string | null; image: string | null; site: string | null } {
  const named = new Map<string, string>();
  for (const [tag] of html.matchAll(/<meta\s[^<>]*>/gi)) {
    const attributes = new Map(
      Array.from(tag.matchAll(ATTRIBUTE), ([, name = '', ...values]) => [
        name.toLowerCase(),
        values.find((value) => value !== undefined) ?? '',
      ]),
    );
    const name = (attributes.get('property') ?? attributes.get('name') ?? '').toLowerCase();
    const content = readable(attributes.get('content') ?? '');
    if (name && content && !named.has(name)) named.set(name, content);
  }
  const title = readable(/<title[^<>]*>([^<]*)/i.exec(html)?.[1] ?? '');
  return {
    title: named.get('og:title') ?? (title || null),
    image: named.get('og:image:secure_url') ?? named.get('og:image') ?? null,
    site: named.get('og:site_name') ?? null,
  };
}
