/*
 * Has stills made from a video and returns their addresses once they are there. Each strip is
 * stored with the key of its request, and its files are deleted when the request changes or the
 * component goes.
 */
import { useEffect, useState } from 'react';
import { PixelRatio } from 'react-native';
import { files } from '@/platform/files/files';
import { videoFiles } from '@/platform/pictures/videoFiles';
import { stripTimes } from './trimRules';

type Strip = { key: string; frames: string[] };

/** Pictures of the video, in their order; none until they are there. */
export function useFilmstrip(uri: string | undefined, lengthMs: number, count: number, height: number) {
  const [strip, setStrip] = useState<Strip | null>(null);
  const key = uri && count > 0 && lengthMs > 0 ? `${uri}|${lengthMs}|${count}` : null;
  useEffect(() => {
    if (!uri || !key) return;
    let isWanted = true;
    const drop = (frames: readonly string[]) => void Promise.allSettled(frames.map(files.remove));
    let shown: string[] = [];
    const box = { height: Math.round(height * PixelRatio.get()) };
    const times = stripTimes(lengthMs, count).map((seconds) => seconds * 1_000);
    videoFiles.stills({ uri }, times, box).then(
      (stills) => {
        shown = stills.map((still) => still.uri);
        // The cleanup has already run and found `shown` empty, so stills that come late are
        // deleted here.
        if (!isWanted) drop(shown);
        else if (shown.length > 0) setStrip({ key, frames: shown });
      },
      () => {}, // the bar does without
    );
    return () => {
      isWanted = false;
      drop(shown);
    };
  }, [uri, key, lengthMs, count, height]);
  // Hides the old strip from the first render with a new key, as its files are about to go.
  return strip !== null && strip.key === key ? strip.frames : [];
}
