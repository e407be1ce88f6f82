/*
 * Settles what counts as one emoji when a text is shown large, shortened from its end or searched,
 * and how an emoji becomes the address of its animation. The samples are written as escapes,
 * because joiners and selectors can't be seen in the source.
 */
import { describe, expect, it } from 'vitest';
import { bigEmoji, dropLast, emojiIn, notoCodes, notoUrl } from './emojiSequences';

/**
 * Two regional indicators, F and R, which make one flag together.
 */
const FLAG = '\u{1F1EB}\u{1F1F7}';
const FAMILY = '\u{1F468}\u200D\u{1F469}\u200D\u{1F467}';
const KISS = '\u{1F469}\u200D\u2764\uFE0F\u200D\u{1F48B}\u200D\u{1F468}';
/**
 * A black flag, then invisible tag letters spelling gbsct, then the tag that ends them.
 */
const SCOTLAND = '\u{1F3F4}\u{E0067}\u{E0062}\u{E0073}\u{E0063}\u{E0074}\u{E007F}';

describe('a text of one to three emoji and nothing else', () => {
  it.each([
    ['a flag', FLAG],
    ['a tag flag', SCOTLAND],
    ['a rainbow flag', '\u{1F3F3}\uFE0F\u200D\u{1F308}'],
    ['a keycap', '1\uFE0F\u20E3'],
    ['a keycap without its selector', '1\u20E3'],
    ['a skin tone', '\u{1F44D}\u{1F3FD}'],
    ['a heart with its selector', '\u2764\uFE0F'],
    ['a text selector', '\u263A\uFE0E'],
    ['a family', FAMILY],
    ['a kiss', KISS],
    ['a circled letter', '\u00A9'],
  ])('holds %s as one', (_, emoji) => {
    expect(bigEmoji(emoji)).toEqual([emoji]);
    // However many code points it has, it goes as a whole and leaves the letter before it.
    expect(dropLast(`a${emoji}`)).toBe('a');
  });

  it.each<[string, string, string[] | null]>([
    ['spaces of all kinds', `${FLAG} \n${FAMILY}\t\u{1F600}\u00A0`, [FLAG, FAMILY, '\u{1F600}']],
    ['a selector before the skin tone', '\u{1F44D}\uFE0F\u{1F3FD}', ['\u{1F44D}\uFE0F', '\u{1F3FD}']],
    ['four', '\u{1F600}\u{1F600}\u{1F600}\u{1F600}', null],
    ['a letter', '\u{1F600}a', null],
    ['an em space', '\u{1F600}\u2003\u{1F600}', null],
    ['a bare digit', '1', null],
    ['a number sign with a selector', '#\uFE0F', null],
    ['only spaces', ' \n', null],
    ['nothing', '', null],
  ])('with %s', (_, text, emoji) => {
    // Null, not an empty list, stands for a text that doesn't qualify, also when it is blank.
    expect(bigEmoji(text)).toEqual(emoji);
  });
});

it('deletes one thing at a time', () => {
  // F, R, F is read as the flag and a lone F. Pairing from the end would take R and F together and
  // break the flag.
  expect(dropLast(`${FLAG}\u{1F1EB}`)).toBe(FLAG); // flags pair from the start
  expect(dropLast('\u{1F468}\u200D')).toBe('\u{1F468}');
  expect(dropLast('e\u0301')).toBe('e');
  expect(dropLast('')).toBe('');
});

it('finds the emoji of a text', () => {
  expect(emojiIn(`so ${FLAG}, 1 of ${KISS}!`)).toEqual([FLAG, KISS]);
  // Half of a surrogate pair is no emoji.
  expect(emojiIn('\uD83D half')).toEqual([]);
});

it('names animations by the full sequence first', () => {
  expect(notoCodes('\u2764\uFE0F')).toEqual(['2764_fe0f', '2764']);
  expect(notoCodes('\u{1F600}')).toEqual(['1f600']);
  expect(notoUrl('1f600')).toMatch(/\/s\/e\/notoemoji\/latest\/1f600\/lottie\.json$/);
  // Capitals, nothing at all, a trailing underscore, seven digits and a path are each refused, so
  // no such text gets into an address.
  for (const code of ['1F600', '', '1f600_', '1234567', '../x'])
    expect(() => notoUrl(code)).toThrow('Not an emoji code.');
});
