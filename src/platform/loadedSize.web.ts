import type { LoadedSize } from './loadedSize.types';

/** Here the event is the page's own, which names the picture. */
export const loadedSize: LoadedSize = ({ nativeEvent }) => {
  const { target }: { target?: unknown } = Object(nativeEvent);
  if (!(target instanceof HTMLImageElement) || !target.naturalWidth || !target.naturalHeight) return null;
  return { width: target.naturalWidth, height: target.naturalHeight };
};
