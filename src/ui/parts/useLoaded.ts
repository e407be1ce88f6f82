import { type Attributes, type ComponentType, createElement, type ReactElement, useEffect, useState } from 'react';

const AGAIN_MS = 5_000;

/**
 * Draws a component that is loaded once it is wanted, and nothing until then. For what stands around all screens: without
 * a network, or with a newer build on the server, it is missing for a while and takes nothing else along.
 */
export function useLoaded<Props extends object>(
  load: () => Promise<{ default: ComponentType<Props> }>,
  isWanted: boolean,
  props: Props & Attributes,
): ReactElement | null {
  const [loaded, setLoaded] = useState<{ default: ComponentType<Props> } | null>(null);
  const isMissing = isWanted && !loaded;
  useEffect(() => {
    if (!isMissing) return;
    let again: ReturnType<typeof setTimeout> | undefined;
    let isOver = false;
    const retry = () => {
      if (!isOver) again = setTimeout(attempt, AGAIN_MS);
    };
    const attempt = () => void load().then(setLoaded, retry);
    attempt();
    return () => {
      isOver = true;
      clearTimeout(again);
    };
  }, [isMissing, load]);
  return isWanted && loaded ? createElement(loaded.default, props) : null;
}
