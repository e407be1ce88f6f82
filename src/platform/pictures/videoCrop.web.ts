/*
 * Offers video cropping on a page, with an encoder in the browser for when no native module is
 * found. The page's own version is made at the first need and then shared, so its `running`
 * controller holds back a second job from anywhere and lets `cancel` reach the current one.
 * Progress goes to listeners through an `EventTarget`.
 */
import { encodeVideo } from '../browser/encodeVideo';
import { findNativeModule } from '../device/nativeModule';
import type { FindVideoCrop, VideoCrop } from './videoCrop.types';
import { videoFiles } from './videoFiles.web';

const refusal = (code: string) => Object.assign(new Error(code), { code });

/** The browser does the module's work itself, in the time that the kept part takes to play. */
function createPageCrop(): VideoCrop {
  const events = new EventTarget();
  let running: AbortController | null = null;

  return {
    probe: videoFiles.facts,
    async crop(uri, { jobId, left, right, top, bottom, outWidth, outHeight, startMs, endMs, videoBitrate }) {
      if (running) throw refusal('ERR_VIDEO_CROP_BUSY');
      // Nothing is awaited between the check and this line, so two calls can't both get past it.
      const stop = (running = new AbortController());
      try {
        // Turns edges from -1 to 1, with up positive, into pixels from the top left. For 1000 by
        // 800 with left -0.5, right 0.5, top 1 and bottom 0, x is 250, y is 0, the width 500 and
        // the height 400.
        const file = await encodeVideo(
          uri,
          ({ width, height, durationMs }) => ({
            x: ((left + 1) / 2) * width,
            y: ((1 - top) / 2) * height,
            width: ((right - left) / 2) * width,
            height: ((top - bottom) / 2) * height,
            outWidth,
            outHeight,
            startMs,
            endMs: endMs || durationMs,
            bitRate: videoBitrate,
          }),
          (fraction) => events.dispatchEvent(new CustomEvent('onProgress', { detail: { jobId, fraction } })),
          stop.signal,
        );
        return { uri: file, width: outWidth, height: outHeight };
      } catch (error) {
        // The signal decides, not the error: whatever fails after a cancel counts as cancelled.
        throw stop.signal.aborted ? refusal('ERR_VIDEO_CROP_CANCELLED') : error;
      } finally {
        running = null;
      }
    },
    cancel: async () => running?.abort(),
    addListener(event, listener) {
      const heard = (sent: Event) => listener((sent as CustomEvent<{ jobId: string; fraction: number }>).detail);
      events.addEventListener(event, heard);
      return { remove: () => events.removeEventListener(event, heard) };
    },
  };
}

let pageCrop: VideoCrop | null = null;

export const findVideoCrop: FindVideoCrop = () =>
  findNativeModule<VideoCrop>('VideoCrop') ?? (pageCrop ??= createPageCrop());
