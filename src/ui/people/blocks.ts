import { Children, type ReactElement, type ReactNode } from 'react';

/** The children that draw something, with keys that stay theirs when a neighbour comes or goes. */
export function blocksOf(children: ReactNode) {
  return Children.toArray(children).filter((child) => child !== '') as ReactElement[];
}
