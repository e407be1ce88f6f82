/** The shapes of the pack stickers, in a box of 120 by 120. */

export const HEART = 'M60 96C42 83 21 68 21 50C21 25 52 22 60 40C68 22 99 25 99 50C99 68 78 83 60 96Z';
export const CRESCENT = 'M70 20A42 42 0 1 0 100 84A35.35 35.35 0 0 1 70 20Z';

/** A closed star whose first point is straight above its centre. `inner` is how deep it is cut in, from 0 to 1. */
export function starPath(cx: number, cy: number, r: number, points = 5, inner = 0.45): string {
  const corners = Array.from({ length: 2 * points }, (_, k) => {
    const angle = (k / points - 0.5) * Math.PI;
    const distance = k % 2 === 0 ? r : r * inner;
    return `${(cx + distance * Math.cos(angle)).toFixed(2)} ${(cy + distance * Math.sin(angle)).toFixed(2)}`;
  });
  return `M${corners.join('L')}Z`;
}

const ONE_LINE = 11;
const TEXT_WIDTH = 92;
/** How wide a letter is on average, as a part of the font's size. */
const LETTER = 0.58;

/** The words of a speech bubble on one or two lines, and the largest size at which they fit. */
export function wordLines(words: string): { lines: string[]; size: number } {
  const middle = words.length / 2;
  const spaces = words.length > ONE_LINE ? Array.from(words.matchAll(/ /g), ({ index }) => index) : [];
  const nearest = spaces.sort((a, b) => Math.abs(a - middle) - Math.abs(b - middle))[0];
  const lines = nearest === undefined ? [words] : [words.slice(0, nearest), words.slice(nearest + 1)];
  const longest = Math.max(...lines.map(({ length }) => length));
  return { lines, size: Math.min(lines.length === 1 ? 22 : 18, TEXT_WIDTH / (LETTER * longest)) };
}

/** A speech bubble with its tail at the lower left. */
export function bubblePath(top: number, height: number): string {
  const bottom = top + height;
  const upper = `M26 ${top}H94A18 18 0 0 1 112 ${top + 18}V${bottom - 18}A18 18 0 0 1 94 ${bottom}`;
  const tail = `H34L18 ${bottom + 12}L21 ${bottom - 3}`;
  return `${upper}${tail}A18 18 0 0 1 8 ${bottom - 18}V${top + 18}A18 18 0 0 1 26 ${top}Z`;
}
