/*
 * Checks the way from a stored message to what a chat shows, and the way back from a picked
 * sticker or search result to what is stored. Nothing is mocked: the pack list, the emoji scan and
 * the address check run as they are. One GIF fixture serves as stored row, as sticker and as the
 * expected outcome of a search, so a change to its numbers or addresses touches several groups at
 * once.
 */
import { describe, expect, it } from 'vitest';
import { type Message, toMessage } from '@/backend/models/message';
import {
  expressionLabel,
  expressionMsg,
  expressionOf,
  expressionQuoteOf,
  packInsert,
  photoStickerInsert,
} from './expression';
import { cleanGiphyUrl, giphyRefFromRow, giphyRefOf } from './giphyRef';

const at = (file: string) => `https://media2.giphy.com/media/abc/${file}`;
const gif = {
  id: 'a1',
  title: 'Waving',
  width: 200,
  height: 113,
  urls: { still: at('200_s.gif'), small: at('200.webp'), full: at('giphy.gif') },
};
/**
 * The fields go on after toMessage has run, so malformed values such as a sticker that is a bare
 * string reach expressionOf unaltered.
 */
const message = (fields: Partial<Message>): Message => ({ ...toMessage({ id: '1', kind: 'text' }), ...fields });

describe('a message', () => {
  // Each row gives a name, the fields and the expected label, where null means that the message
  // stays an ordinary one. In the first row the space and the line break are skipped, which leaves
  // three glyphs that the label joins with spaces. One foreign address among three is enough to
  // refuse a GIF.
  it.each<[string, Partial<Message>, string | null]>([
    ['of three emoji', { body: '😀 😀\n😀' }, '😀 😀 😀'],
    ['of an emoji and a letter', { body: '😀a' }, null],
    ['of an emoji that replies', { body: '😀', replyTo: '2' }, null],
    ['with a GIF', { kind: 'gif', gif }, 'GIF: Waving'],
    ['with a GIF taken back', { kind: 'gif', gif, deletedAt: '2026-01-01T00:00:00Z' }, null],
    [
      'with a GIF from elsewhere',
      { kind: 'gif', gif: { ...gif, urls: { ...gif.urls, full: 'https://x.y/a.gif' } } },
      null,
    ],
    [
      'with a pack sticker',
      { kind: 'sticker', sticker: { source: 'pack', pack: 'orbit', id: 'star' } },
      'Sticker: A star',
    ],
    ['with an unknown sticker', { kind: 'sticker', sticker: { source: 'pack', pack: 'orbit', id: 'home-safe' } }, null],
    [
      'with a photo sticker',
      { kind: 'sticker', mediaPath: 'r/u/s.webp', sticker: { source: 'photo', shape: 'circle' } },
      'Sticker made from a photo',
    ],
    [
      'with a photo sticker without its photo',
      { kind: 'sticker', sticker: { source: 'photo', shape: 'circle' } },
      null,
    ],
    ['with a sticker of the service', { kind: 'sticker', sticker: { source: 'giphy', giphy: gif } }, 'Sticker: Waving'],
    ['with a sticker that is a text', { kind: 'sticker', sticker: 'star' }, null],
  ])('%s', (_, fields, label) => {
    const what = expressionOf(message(fields));
    expect(what && expressionLabel(what)).toBe(label);
  });

  it('is quoted even when it can not be shown', () => {
    // Neither row yields an expression, so the quote falls back to the message's kind. The emoji
    // is a text message and returns null before anything is parsed.
    expect(expressionQuoteOf(message({ kind: 'gif', gif: null }))).toBe('GIF');
    expect(expressionQuoteOf(message({ kind: 'sticker', sticker: null }))).toBe('Sticker');
    expect(expressionQuoteOf(message({ body: '😀' }))).toBeNull();
  });

  it('of somebody who has left is nobody’s in particular', () => {
    // Without a sender the line counts as somebody else's, and a missing name is what makes the
    // bubble say "Someone".
    const line = expressionMsg(message({ body: '😀' }), null, '7:05', new Map());
    expect(line).toMatchObject({ self: false, meta: '7:05', from: { who: '?', tone: 'neutral' } });
    expect(line?.from).not.toHaveProperty('name');
  });
});

it('sends no sticker that nobody could show', () => {
  const path = 'r/u/sticker-0b5f0a4e-6c0e-4f6e-9d3f-2f5f5d0b8a11.webp';
  expect(() => packInsert('orbit', 'home-safe')).toThrow('No such sticker.');
  // An empty label is falsy, so no label key is stored.
  expect(photoStickerInsert(path, 'square', '')).toEqual({
    kind: 'sticker',
    sticker: { source: 'photo', shape: 'square' },
    media_path: path,
  });
  // The pattern is case-sensitive and anchored at the end, so capitals fail and so does anything
  // after .webp.
  for (const other of [path.toUpperCase(), `${path}.png`]) {
    expect(() => photoStickerInsert(other, 'square', null)).toThrow('Not a sticker file.');
  }
});

describe('a result of the GIF service', () => {
  // The webp address is on another host, so the url beside it is taken. The width arrives as text
  // and 199.6 rounds to 200. With no downsized or original entry, the full file falls back to
  // fixed_width too.
  const images = {
    fixed_width: {
      width: '199.6',
      height: 113,
      webp: 'https://elsewhere.com/media/a/b.webp',
      url: at('200.gif?cid=1'),
    },
    fixed_width_still: { url: at('200_s.gif#x') },
  };

  it('keeps only addresses of the service, without what follows the file', () => {
    expect(giphyRefOf({ id: 'a1', title: ' ', images })).toEqual({
      ...gif,
      title: null,
      urls: { still: at('200_s.gif'), small: at('200.gif'), full: at('200.gif') },
    });
  });

  it('cuts a long title between two characters', () => {
    // 139 letters and an emoji of two UTF-16 units make 141, one over the limit of 140. Cutting at
    // 140 would leave half an emoji, so it goes entirely.
    expect(giphyRefOf({ id: 'a1', title: `${'a'.repeat(139)}😀`, images })?.title).toBe('a'.repeat(139));
  });

  // In the third case fixed_width exists but has no address. The first size present is chosen
  // before its address is looked at, so the good fixed_height is not tried.
  it.each([
    ['without an id', { images }],
    ['of no width', { id: 'a1', images: { ...images, fixed_width: { ...images.fixed_width, width: 'wide' } } }],
    [
      'without an address',
      { id: 'a1', images: { ...images, fixed_width: { width: 1, height: 1 }, fixed_height: images.fixed_width } },
    ],
    ['that is nothing', null],
  ])('%s is left out', (_, item) => {
    expect(giphyRefOf(item)).toBeNull();
  });

  // The path with two dots would match the pattern and is refused by a check of its own. The long
  // name fails on length, and the longer host because a slash must follow giphy.com.
  it.each([
    at('../secret.gif'),
    at('a.png'),
    at('a.gif').replace('https', 'HTTPS'),
    at(`${'a'.repeat(300)}.gif`),
    'https://media2.giphy.com.evil.org/media/a/b.gif',
    7,
  ])('is never shown from %s', (address) => {
    expect(cleanGiphyUrl(address)).toBeNull();
  });

  it('reads back as it was stored', () => {
    expect(giphyRefFromRow(JSON.parse(JSON.stringify(gif)))).toEqual(gif);
  });
});
