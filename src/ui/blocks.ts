import { Children, type ReactNode, isValidElement } from 'react';

/**
 * The children that draw something, with keys that stay theirs when a neighbour comes or goes. An empty text or the 0
 * of `{count && <Row />}` is none: a phone can't draw them outside a text.
 */
export function blocksOf(children: ReactNode) {
  return Children.toArray(children).filter((child) => isValidElement(child));
}
