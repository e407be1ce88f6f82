import { Children, cloneElement, Fragment, isValidElement, type PropsWithChildren, type ReactNode } from 'react';

/** What lies between the last two ranges is no letter: it gives emoji their colours. */
const OTHER_WAY = '\u0590-\u08FF\uFB1D-\uFDFF\uFE70-\uFEFC';
const hasOtherWay = new RegExp(`[${OTHER_WAY}]`);
const isOtherWay = new RegExp(`^[${OTHER_WAY}\\s]+$`);
const atEnd = new RegExp(`[${OTHER_WAY}][${OTHER_WAY}\\s]*$`);
const otherWay = new RegExp(`[${OTHER_WAY}](?:[${OTHER_WAY}\\s]*[${OTHER_WAY}])?`, 'g');

/** The words that a line ends with and that are written from the right; empty when there are none. */
export const otherWayAtEnd = (line: string): string => atEnd.exec(line)?.[0] ?? '';

/** Whatever stands between these keeps its direction to itself. */
const [FROM, TO] = ['\u2068', '\u2069'];

/**
 * Keeps the words and figures around a name that is written from the right in their order, as in "<name> · 365 km". A name
 * by itself stays as it is: where it is cut, its end has to go.
 */
export function inLine(children: ReactNode): ReactNode {
  if (isValidElement<PropsWithChildren>(children) && children.type === Fragment) {
    return cloneElement(children, {}, inLine(children.props.children));
  }
  const isPart = Array.isArray(children);
  const marked = (part: ReactNode) =>
    typeof part === 'string' && hasOtherWay.test(part) && (isPart || !isOtherWay.test(part))
      ? part.replace(otherWay, `${FROM}$&${TO}`)
      : part;
  if (!isPart) return marked(children);
  return children.some((part) => marked(part) !== part) ? Children.map(children, marked) : children;
}

/** Inside a text: somebody's own words, which go the way in which they were written. */
export const AsWritten = ({ children }: { children: string }): ReactNode => children;
