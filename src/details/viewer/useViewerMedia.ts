import { useEffect, useState } from 'react';
import { signMedia } from '@/backend/media/signedAddresses';
import { useStore } from '@/store';
import { createViewerMedia } from './viewerMedia';

/** Where a page finds its file, for as long as it is shown. Without a path it asks for nothing. */
export function useViewerMedia(path: string | null) {
  const begin = () => ({ path, media: createViewerMedia(path ?? '', signMedia) });
  const [held, setHeld] = useState(begin);
  if (held.path !== path) setHeld(begin);
  const { media } = held;
  useEffect(() => {
    if (path) return media.start();
  }, [media, path]);
  const st = useStore(media.state);
  return { st, url: st.s === 'ready' ? st.url : null, loadFailed: media.loadFailed, retry: media.retry };
}
