import { useState } from 'react';
import type { PhotoSize } from './photoBox';

/** By message: a line that comes back into sight has to be as high as it was. */
const measured = new Map<string, PhotoSize>();

/** The size of a message's picture, once it is known, and what to call when the picture has loaded. */
export function useLoadedSize(messageId: string | undefined) {
  const [size, setSize] = useState(() => measured.get(messageId ?? ''));
  function onLoad(loaded: PhotoSize) {
    if (messageId) measured.set(messageId, loaded);
    setSize(loaded);
  }
  return [size, onLoad] as const;
}
