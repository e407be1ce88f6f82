import { useEffect, useState } from 'react';
import { signMedia } from '@/backend/media/signedAddresses';
import { useStore } from '@/store';
import type { ViewerLoadState } from './viewerLoad';
import { createViewerMedia } from './viewerMedia';

const REFUSED: ViewerLoadState = { s: 'refused' };

/**
 * Where a page finds its file, for as long as it is shown. Without a path it asks for nothing. What `isGone`, because its
 * sender has taken it back, shows no more, though its address would still do.
 */
export function useViewerMedia(path: string | null, isGone: boolean, sign = signMedia) {
  const begin = () => ({ path, media: createViewerMedia(path ?? '', sign) });
  const [held, setHeld] = useState(begin);
  if (held.path !== path) setHeld(begin);
  const { media } = held;
  useEffect(() => {
    if (path) return media.start();
  }, [media, path]);
  const state = useStore(media.state);
  const st = isGone ? REFUSED : state;
  const { url = null, headers } = st.s === 'ready' ? st : {};
  return { st, url, headers, loadFailed: media.loadFailed, retry: media.retry };
}
