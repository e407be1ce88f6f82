/*
 * Finds the picture of a moment: a photo's own, or a still taken from a video. A still is made
 * once and kept by the moment's id, and tiles that ask meanwhile share the making under way. A
 * failure is reported and ends in null without being kept, so a tile that mounts later tries
 * again.
 */
import { useEffect, useState } from 'react';
import { report } from '@/backend/client/report';
import { createOwnedStore } from '@/backend/data/owner';
import { signedUrl } from '@/backend/media/signedAddresses';
import { usePhoto } from '@/backend/media/usePhoto';
import { videoFiles } from '@/platform/pictures/videoFiles';
import type { Spark } from '../spark';
import { coverTime } from './board';

/** Pixels. */
const COVER_WIDTH = 360;

/** Pictures of videos by the moments' ids, and those being made. Their files go with whoever leaves the phone. */
const covers = createOwnedStore(() => ({
  made: new Map<string, string>(),
  underWay: new Map<string, Promise<string | null>>(),
}));

type Shown = Pick<Spark, 'id' | 'kind' | 'mediaPath' | 'durationMs'>;

async function makeCover({ id, mediaPath, durationMs }: Shown): Promise<string | null> {
  // Taken before the first wait, so the still lands in the map that was current when the making
  // began.
  const { made } = covers.get();
  try {
    const uri = mediaPath && (await signedUrl('moments', mediaPath));
    if (!uri) return null;
    // `coverTime` answers in seconds and is multiplied to milliseconds here: a video of 600 ms
    // gives 0.3, thus 300.
    const [still] = await videoFiles.stills({ uri }, [coverTime(durationMs) * 1_000], { width: COVER_WIDTH });
    if (still) made.set(id, still.uri);
    return still?.uri ?? null;
  } catch (error) {
    report(error, 'moments.cover');
    return null;
  }
}

/** One picture, however many tiles ask for it. */
function coverOf(moment: Shown): Promise<string | null> {
  // The `finally` callback cannot run before the entry is set below, so a finished making doesn't
  // stay in the map.
  const { underWay } = covers.get();
  const running = underWay.get(moment.id);
  if (running) return running;
  const making = makeCover(moment).finally(() => underWay.delete(moment.id));
  underWay.set(moment.id, making);
  return making;
}

/** The picture of a moment; null for words, and until it is there. */
export function useMomentCover(moment: Shown | null): string | null {
  const photo = usePhoto('moments', moment?.kind === 'photo' ? moment.mediaPath : null);
  const video = moment?.kind === 'video' ? moment : null;
  const id = video?.id;
  // The id is kept with the picture, so a tile that is given another moment doesn't show the
  // previous one's still.
  const [made, setMade] = useState<{ id: string; uri: string | null } | null>(null);
  const kept = id === undefined ? undefined : covers.get().made.get(id);
  useEffect(() => {
    if (!video || covers.get().made.has(video.id)) return;
    // After an unmount or a change of id the answer is no longer put into state, but the making
    // goes on and still fills the shared map.
    let isWanted = true;
    void coverOf(video).then((uri) => isWanted && setMade({ id: video.id, uri }));
    return () => void (isWanted = false);
  }, [id]);
  return photo ?? kept ?? (made !== null && made.id === id ? made.uri : null);
}
