/*
 * Shrinks a video, reads its size and length, and takes still pictures from it, all within the
 * page. Compressing goes to an encoder whose module is loaded when it is first needed. The other
 * two open a video element, read from it and release it.
 */
import { canvasOf, encoded } from '../browser/canvas';
import { cacheBlob } from '../browser/fileStore';
import { openVideo, seekTo } from '../browser/videoElement';
import type { StoredImage } from './images.types';
import type { VideoFiles } from './videoFiles.types';

export const videoFiles: VideoFiles = {
  async compress(uri, { bitRate, longSide }, onProgress) {
    const { encodeVideo, even } = await import('../browser/encodeVideo');
    return encodeVideo(
      uri,
      ({ width, height, durationMs }) => {
        // Never enlarges: 1920 by 1080 with a long side of 1280 gives 2/3 and so 1280 by 720,
        // while 640 by 360 stays at 1.
        const scale = Math.min(1, longSide / Math.max(width, height));
        const out = { outWidth: even(width * scale), outHeight: even(height * scale) };
        return { x: 0, y: 0, width, height, ...out, startMs: 0, endMs: durationMs, bitRate };
      },
      onProgress,
    );
  },
  async facts(uri) {
    const { video, release } = await openVideo(uri);
    const facts = { width: video.videoWidth, height: video.videoHeight, durationMs: Math.round(video.duration * 1000) };
    release();
    return facts;
  },
  async stills({ uri, headers }, timesMs, box = {}) {
    const { video, release } = await openVideo(uri, headers);
    // The video is released also when a seek or an encoding fails.
    try {
      const { videoWidth: width, videoHeight: height } = video;
      // The tighter side decides, and a side left out counts as the video's own: 1920 by 1080 in a
      // box 480 wide gives 0.25.
      const scale = Math.min(1, (box.width ?? width) / width, (box.height ?? height) / height);
      const stills: StoredImage[] = [];
      for (const time of timesMs) {
        // One after the other, as all stills share one video element and its single position.
        await seekTo(video, time);
        const { canvas, context } = canvasOf(width * scale, height * scale);
        context.drawImage(video, 0, 0, canvas.width, canvas.height);
        const file = await cacheBlob(await encoded(canvas, 'jpeg', 0.8), 'jpg');
        stills.push({ uri: file, width: canvas.width, height: canvas.height });
      }
      return stills;
    } finally {
      release();
    }
  },
};
