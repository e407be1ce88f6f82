import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { signedUrl } from '@/backend/media/signedAddresses';
import type { VideoSource } from '@/platform/video.types';
import { momentSource } from '../momentFiles';
import type { Spark } from '../spark';

type Media = { id: string; source: VideoSource | null; hasFailed: boolean };

/** Where the moment's photo or video is read from, as soon as that is known. */
export function useMomentMedia({ id, kind, mediaPath }: Spark) {
  const [media, setMedia] = useState<Media>({ id, source: null, hasFailed: false });
  if (media.id !== id) setMedia({ id, source: null, hasFailed: false });
  const fail = () => setMedia((last) => (last.id === id ? { ...last, source: null, hasFailed: true } : last));
  useEffect(() => {
    if (!mediaPath || kind === 'text') return;
    const find = kind === 'photo' ? photoSource : momentSource;
    find(mediaPath).then(
      (source) => setMedia((last) => (last.id === id ? { ...last, source } : last)),
      (error: unknown) => {
        report(error, 'spark.source');
        fail();
      },
    );
  }, [id, kind, mediaPath]);
  return { source: media.source, hasFailed: media.hasFailed, fail };
}

async function photoSource(path: string): Promise<VideoSource> {
  const uri = await signedUrl('moments', path);
  if (!uri) throw new Error('The photo can’t be opened.');
  return { uri };
}
