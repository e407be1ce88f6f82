/*
 * Reads the size from the load event's source; a side that isn't above 0 gives null.
 */
import type { LoadedSize } from './loadedSize.types';

export const loadedSize: LoadedSize = ({ nativeEvent: { source } }) => {
  const { width, height } = source;
  return width > 0 && height > 0 ? { width, height } : null;
};
