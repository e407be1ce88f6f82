/*
 * Where one emoji begins and ends in a text. Many are several code points, so everything here counts in those.
 */

/** What may begin an emoji and follow a joiner, besides flags, keycaps and skin tones. */
const PICTOGRAPHIC_RANGES: readonly (readonly [first: number, last: number])[] = [
  [0x00a9, 0x00a9],
  [0x00ae, 0x00ae],
  [0x203c, 0x203c],
  [0x2049, 0x2049],
  [0x2122, 0x2122],
  [0x2139, 0x2139],
  [0x2194, 0x2199],
  [0x21a9, 0x21aa],
  [0x231a, 0x231b],
  [0x2328, 0x2328],
  [0x23cf, 0x23cf],
  [0x23e9, 0x23f3],
  [0x23f8, 0x23fa],
  [0x24c2, 0x24c2],
  [0x25aa, 0x25ab],
  [0x25b6, 0x25b6],
  [0x25c0, 0x25c0],
  [0x25fb, 0x25fe],
  [0x2600, 0x27bf],
  [0x2934, 0x2935],
  [0x2b05, 0x2b07],
  [0x2b1b, 0x2b1c],
  [0x2b50, 0x2b50],
  [0x2b55, 0x2b55],
  [0x3030, 0x3030],
  [0x303d, 0x303d],
  [0x3297, 0x3297],
  [0x3299, 0x3299],
  [0x1f000, 0x1f1e5],
  [0x1f200, 0x1f3fa],
  [0x1f400, 0x1faff],
  [0x1fc00, 0x1fffd],
];

const BIG_EMOJI_MAX = 3;
/** Where the animations of emoji lie. */
export const NOTO_BASE = 'https://fonts.gstatic.com/s/e/notoemoji/latest/';

const JOINER = 0x200d;
const KEYCAP = 0x20e3;
const EMOJI_SELECTOR = 0xfe0f;
const TEXT_SELECTOR = 0xfe0e;
const SPACES = new Set([0x20, 0x0a, 0x0d, 0x09, 0xa0]);

type Code = number | undefined;

const between = (code: Code, first: number, last: number) => code !== undefined && code >= first && code <= last;
const isIndicator = (code: Code) => between(code, 0x1f1e6, 0x1f1ff);
const isSkinTone = (code: Code) => between(code, 0x1f3fb, 0x1f3ff);
const isTag = (code: Code) => between(code, 0xe0020, 0xe007f);
const isKeycapBase = (code: Code) => between(code, 0x30, 0x39) || code === 0x23 || code === 0x2a;
const isPictograph = (code: Code) => PICTOGRAPHIC_RANGES.some(([first, last]) => between(code, first, last));

/** The text's code points; half a pair gives its own value. */
const codePoints = (text: string): number[] => Array.from(text, (character) => character.codePointAt(0) ?? 0);

const textFrom = (codes: readonly number[]): string => codes.map((code) => String.fromCodePoint(code)).join('');

/** How many code points the emoji at this place spans; 0 when none begins there. */
function emojiAt(codes: readonly number[], at: number): number {
  const first = codes[at];
  if (isIndicator(first)) return isIndicator(codes[at + 1]) ? 2 : 1;
  if (isKeycapBase(first)) {
    const mark = codes[at + 1] === EMOJI_SELECTOR ? at + 2 : at + 1;
    return codes[mark] === KEYCAP ? mark + 1 - at : 0;
  }
  if (!isPictograph(first) && !isSkinTone(first)) return 0;
  let end = afterModifiers(codes, at + 1);
  while (codes[end] === JOINER && isPictograph(codes[end + 1])) end = afterModifiers(codes, end + 2);
  return end - at;
}

function afterModifiers(codes: readonly number[], from: number): number {
  let at = from;
  if (isSkinTone(codes[at])) at++;
  if (codes[at] === EMOJI_SELECTOR || codes[at] === TEXT_SELECTOR) at++;
  if (codes[at] === KEYCAP) at++;
  while (isTag(codes[at])) at++;
  return at;
}

/** The emoji of a text that holds one to three of them and nothing else; null for any other. */
export function bigEmoji(text: string | null | undefined): string[] | null {
  const codes = codePoints(text ?? '');
  const found: string[] = [];
  let at = 0;
  while (at < codes.length) {
    if (SPACES.has(codes[at] ?? 0)) {
      at++;
      continue;
    }
    const length = emojiAt(codes, at);
    if (length === 0 || found.length === BIG_EMOJI_MAX) return null;
    found.push(textFrom(codes.slice(at, at + length)));
    at += length;
  }
  return found.length > 0 ? found : null;
}

/** Every emoji of a text, in order. */
export function emojiIn(text: string): string[] {
  const codes = codePoints(text);
  const found: string[] = [];
  for (let at = 0; at < codes.length;) {
    const length = emojiAt(codes, at);
    if (length > 0) found.push(textFrom(codes.slice(at, at + length)));
    at += length || 1;
  }
  return found;
}

/** The text without its last emoji or character. Flags pair from the start of a text, so that is where it looks. */
export function dropLast(text: string): string {
  const codes = codePoints(text);
  let last = 0;
  for (let at = 0; at < codes.length; at += emojiAt(codes, at) || 1) last = at;
  return textFrom(codes.slice(0, last));
}

/** What an emoji's animation may be called, the likelier name first. */
export function notoCodes(emoji: string): string[] {
  const named = (codes: number[]) => codes.map((code) => code.toString(16)).join('_');
  const codes = codePoints(emoji);
  return [...new Set([named(codes), named(codes.filter((code) => code !== EMOJI_SELECTOR))])];
}

export function notoUrl(code: string): string {
  if (!/^[\da-f]{2,6}(_[\da-f]{2,6})*$/.test(code)) throw new Error('Not an emoji code.');
  return `${NOTO_BASE}${code}/lottie.json`;
}
