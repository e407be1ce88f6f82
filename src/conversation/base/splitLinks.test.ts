/*
 * Tests how a text is cut into plain stretches and links, which address each link gets, and which
 * links open inside the app. `marked` puts brackets around the links, so one list of strings shows
 * both the cuts and what was taken for a link.
 */
import { expect, it } from 'vitest';
import { SITE } from '@/account/site';
import { inAppPath, splitLinks } from './splitLinks';

/** Links stand in square brackets. */
const marked = (text: string) => splitLinks(text).map((part) => (part.url ? `[${part.text}]` : part.text));

// In "x_(y))!" the mark goes first, then one bracket, because two close and only one opens. The
// link keeps "(y)".
it.each<[string, string[]]>([
  ['', ['']],
  ['No link: www., https://, www... and velmora', ['No link: www., https://, www... and velmora']],
  ['See www.a.org.', ['See ', '[www.a.org]', '.']],
  ['(https://a.org/x) https://a.org/x_(y))!', ['(', '[https://a.org/x]', ') ', '[https://a.org/x_(y)]', ')!']],
  [
    '\u201Chttps://a.org\u201D, or www.a.org\u201D)',
    ['\u201C', '[https://a.org]', '\u201D, or ', '[www.a.org\u201D]', ')'],
  ],
  ['<HTTP://a.org>"www.b.org"', ['<', '[HTTP://a.org]', '>"', '[www.b.org]', '"']],
  ['看https://a.org/x。好（www.b.org）', ['看', '[https://a.org/x]', '。好（', '[www.b.org]', '）']],
  ['https://a.org/x؟ نعم', ['[https://a.org/x]', '؟ نعم']],
  [`${SITE} ${SITE}/j/ABC234?!`, [`${SITE} `, `[${SITE}/j/ABC234]`, '?!']],
  ['\u202Ehttps://evil.example/nigol/moc.knab-ym//:sptth', ['[https://evil.example/nigol/moc.knab-ym//:sptth]']],
  ['www.a\u2066.org \u202Dx', ['[www.a.org]', ' x']],
  ['\u202Eno link', ['\u202Eno link']],
  [SITE.replace('.', '-') + '/j/ABC234', [SITE.replace('.', '-') + '/j/ABC234']],
])('finds the links in "%s"', (text, parts) => {
  expect(marked(text)).toEqual(parts);
});

it('opens a link without a scheme safely, and another as it was written', () => {
  // Plain parts have no `url`; the empty array makes `flatMap` drop them.
  const addresses = splitLinks(`www.a.org ${SITE}/c/ada HTTP://a.org`).flatMap(({ url }) => url ?? []);
  expect(addresses).toEqual(['https://www.a.org', `https://${SITE}/c/ada`, 'HTTP://a.org']);
});

it.each([')', '.', ').', "'x"])('takes no longer per character for a link with 100,000 times "%s" behind it', (end) => {
  const text = `https://a.org/${end.repeat(100_000)}`;
  const start = performance.now();
  // The two extra characters are the brackets around the single link, so nothing of the text was
  // lost.
  expect(marked(text).join('')).toHaveLength(text.length + 2);
  expect(performance.now() - start).toBeLessThan(500);
});

// The host must match exactly, port included, though its case doesn't matter. The path is
// case-sensitive, takes 64 characters after its prefix but not 65, and loses its query, hash and
// closing slash.
it.each<[string, string | null]>([
  [`https://${SITE}/j/Ab_2-3`, '/j/Ab_2-3'],
  [`HTTP://${SITE.toUpperCase()}/c/ada/?from=chat#top`, '/c/ada'],
  [`https://${SITE}/J/abc`, null],
  [`https://${SITE}/j/${'a'.repeat(64)}`, `/j/${'a'.repeat(64)}`],
  [`https://${SITE}/j/${'a'.repeat(65)}`, null],
  [`https://${SITE}/j/abc/more`, null],
  [`https://${SITE}/j/`, null],
  [`https://www.${SITE}/j/abc`, null],
  [`https://${SITE}.org/j/abc`, null],
  [`https://${SITE}:8443/j/abc`, null],
  [`ftp://${SITE}/j/abc`, null],
  ['https://', null],
])('opens %s in the app at %s', (url, path) => {
  expect(inAppPath(url)).toBe(path);
});
