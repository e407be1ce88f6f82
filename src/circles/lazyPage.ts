/*
 * Imports the module with the circle screens when one is first needed and keeps it, so later
 * screens come without another wait.
 */
import type { ComponentType } from 'react';
import { lazyScreen } from '@/ui/parts/lazyPart';

type Pages = typeof import('./pages');
let pages: Pages | undefined;

export const loadCirclePages = async () => (pages ??= await import('./pages'));

/** One of the screens of this folder. */
export const lazyPage = (pick: (all: Pages) => ComponentType) =>
  lazyScreen(
    async () => ({ default: pick(await loadCirclePages()) }),
    () => pages && { default: pick(pages) },
  );
