import { useEffect, useState } from 'react';
import { signMedia } from '@/backend/media/signedAddresses';
import { LOAD_START, RENEW_RETRY_MS, renewIn, type ViewerLoadEvent, viewerLoadStep } from './viewerLoad';

/** Where a page finds its file, for as long as it is shown. Without a path it asks for nothing. */
export function useViewerMedia(path: string | null) {
  const [held, setHeld] = useState({ path, st: LOAD_START });
  const st = held.path === path ? held.st : LOAD_START;
  if (held.path !== path) setHeld({ path, st });
  const reloads = st.s === 'signing' ? st.reloads : null;
  const until = st.s === 'ready' ? st.until : null;

  const tell = (event: ViewerLoadEvent) =>
    setHeld((last) => (last.path === path ? { path, st: viewerLoadStep(last.st, event) } : last));

  useEffect(() => {
    if (!path || reloads === null) return;
    let isCurrent = true;
    void signMedia('media', path, { fresh: reloads > 0 }).then((answer) => isCurrent && tell({ t: 'answer', answer }));
    return () => void (isCurrent = false);
  }, [path, reloads]);

  useEffect(() => {
    if (!path || until === null) return;
    let isCurrent = true;
    let timer = setTimeout(renew, renewIn(until, Date.now()));
    async function renew() {
      const answer = await signMedia('media', path ?? '', { fresh: true });
      if (!isCurrent) return;
      if (answer === 'failed') timer = setTimeout(renew, RENEW_RETRY_MS);
      else tell({ t: 'answer', answer });
    }
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [path, until]);

  return {
    st,
    url: st.s === 'ready' ? st.url : null,
    loadFailed: () => tell({ t: 'loadFailed' }),
    retry: () => tell({ t: 'retry' }),
  };
}
