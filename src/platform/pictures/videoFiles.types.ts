import type { StoredImage } from './images.types';
import type { VideoSource } from './video.types';

type VideoFacts = { width: number; height: number; durationMs: number };

export type VideoFiles = {
  /** Writes a smaller MP4 into the cache and gives its address. */
  compress(
    uri: string,
    options: {
      /** Bits per second. */ bitRate: number;
      /** Pixels; a smaller video is never enlarged. */ longSide: number;
    },
    onProgress?: (fraction: number) => void,
  ): Promise<string>;
  facts(uri: string): Promise<VideoFacts>;
  /**
   * Pictures of the video at the given times, in that order, as JPEG files in the cache, no larger than the box.
   * The video may be an address of the web.
   */
  stills(
    source: VideoSource,
    timesMs: readonly number[],
    box?: { width?: number; height?: number },
  ): Promise<StoredImage[]>;
};
