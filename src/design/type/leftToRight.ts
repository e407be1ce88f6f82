import type { ReactNode } from 'react';

/** The app's words are English: where a name in Arabic or Hebrew begins a line, the line still begins at the left. */
export const fromLeft = { textAlign: 'left' } as const;

const LATIN = 'A-Za-z\u00C0-\u024F';
const OTHER_WAY = '\u0590-\u08FF\uFB1D-\uFEFC';
const beginsOtherWay = new RegExp(`^[^${LATIN}${OTHER_WAY}]*[${OTHER_WAY}]`);
const hasLatin = new RegExp(`[${LATIN}]`);

/** An invisible letter of a language that is written from the left. Whatever follows it is a line of that language. */
const MARK = '\u200E';

/**
 * What a text has to begin with for its words to keep their order, as in "<name> has answered." A name by itself needs
 * nothing: where it is cut, its end has to go.
 */
export function leftMark(children: ReactNode): string | null {
  const parts: ReactNode[] = Array.isArray(children) ? children : [children];
  const [first] = parts;
  if (typeof first !== 'string' || !beginsOtherWay.test(first)) return null;
  return parts.some((part) => typeof part !== 'string' || hasLatin.test(part)) ? MARK : null;
}
