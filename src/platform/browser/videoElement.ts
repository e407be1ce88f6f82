/*
 * Loads a video in an element outside the page and moves it to a given time, with a promise that
 * waits for one event of the element each time. The caller owns the release that comes with an
 * opened video; if loading fails, it runs before the error is passed on.
 */
import { mediaAddress } from './mediaAddress';

/** A video that nobody sees, with its first picture loaded. */
export async function openVideo(uri: string, headers?: Record<string, string>) {
  const address = await mediaAddress(uri, headers);
  const video = document.createElement('video');
  video.crossOrigin = 'anonymous'; // without it the pictures of another server can be seen but not used
  video.playsInline = true;
  video.preload = 'auto';
  function release() {
    video.removeAttribute('src');
    // Taking the src away does not unload the file by itself; load() does.
    video.load();
    address.release();
  }
  try {
    await happened(video, 'loadeddata', () => (video.src = address.url));
  } catch (error) {
    release();
    throw error;
  }
  return { video, release };
}

export async function seekTo(video: HTMLVideoElement, timeMs: number): Promise<void> {
  // A time past the end becomes the end: 12000 ms in a video of 10 s gives 10.
  const time = Math.min(timeMs / 1000, video.duration);
  if (video.currentTime !== time) await happened(video, 'seeked', () => (video.currentTime = time));
}

function happened(video: HTMLVideoElement, event: string, start: () => void): Promise<void> {
  return new Promise((resolve, reject) => {
    video.addEventListener(event, () => resolve(), { once: true });
    video.addEventListener('error', () => reject(new Error(video.error?.message || 'The video can’t be read.')), {
      once: true,
    });
    start();
  });
}
