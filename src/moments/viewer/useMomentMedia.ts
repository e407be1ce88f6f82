/*
 * Looks up the source of a photo or video and looks again once the connection is back after a
 * failure. A failed lookup, or the caller through fail, sets hasFailed, which hides the source and
 * starts the wait. Coming online then clears the flag and raises tries, which runs the lookup
 * effect once more.
 */
import { useEffect, useState } from 'react';
import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { signedUrl } from '@/backend/media/signedAddresses';
import type { VideoSource } from '@/platform/pictures/video.types';
import { momentSource } from '../momentFiles';
import type { Spark } from '../spark';

/** Where a moment's photo or video is read from: null until that is known, and for words. */
export function useMomentMedia({ kind, mediaPath }: Spark) {
  const [source, setSource] = useState<VideoSource | null>(null);
  const [hasFailed, setFailed] = useState(false);
  const [tries, setTries] = useState(1);
  const fail = () => setFailed(true);
  useEffect(() => {
    if (kind === 'text') return;
    const find = kind === 'photo' ? photoSource : momentSource;
    find(mediaPath ?? '').then(setSource, (error: unknown) => {
      report(error, 'spark.source');
      fail();
    });
  }, [kind, mediaPath, tries]);
  useEffect(() => {
    // Listening starts only after a failure, and the returned function ends it when the flag
    // clears or the component goes.
    if (!hasFailed) return;
    return onBackOnline(() => {
      setFailed(false);
      setTries((count) => count + 1);
    });
  }, [hasFailed]);
  return { source: hasFailed ? null : source, hasFailed, fail };
}

/**
 * An absent address is thrown as an error, so it takes the same path as a rejected request.
 */
async function photoSource(path: string): Promise<VideoSource> {
  const uri = await signedUrl('moments', path);
  if (!uri) throw new Error('The photo can’t be opened.');
  return { uri };
}
