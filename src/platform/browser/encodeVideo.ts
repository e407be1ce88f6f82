import { canvasOf } from './canvas';
import { cacheBlob } from './fileStore';
import { record } from './record';
import { openVideo, seekTo } from './videoElement';

type VideoCut = {
  /** Pixels of the picture to keep. */
  x: number;
  y: number;
  width: number;
  height: number;
  outWidth: number;
  outHeight: number;
  startMs: number;
  endMs: number;
  bitRate: number;
};

/**
 * Plays a video through a canvas and records that, which is the one way a browser offers. It takes as long as the kept
 * part lasts, and stands still while the page is hidden.
 */
export async function encodeVideo(
  uri: string,
  plan: (video: { width: number; height: number; durationMs: number }) => VideoCut,
  onProgress: (fraction: number) => void = () => undefined,
  signal?: AbortSignal,
): Promise<string> {
  const { video, release } = await openVideo(uri);
  const sound = new AudioContext();
  let frame = 0;
  try {
    const cut = plan({ width: video.videoWidth, height: video.videoHeight, durationMs: video.duration * 1000 });
    await seekTo(video, cut.startMs);
    const { canvas, context } = canvasOf(cut.outWidth, cut.outHeight);
    const stream = canvas.captureStream();
    const speaker = sound.createMediaStreamDestination(); // the sound goes here instead of to the ears
    sound.createMediaElementSource(video).connect(speaker);
    for (const track of speaker.stream.getAudioTracks()) stream.addTrack(track);

    const draw = () => context.drawImage(video, cut.x, cut.y, cut.width, cut.height, 0, 0, canvas.width, canvas.height);
    draw();
    await playOnceAllowed(video, sound);
    signal?.throwIfAborted();
    const recording = record(stream, 'video', cut.bitRate);
    signal?.addEventListener('abort', recording.stop);
    const step = () => {
      draw();
      onProgress(Math.min(1, (video.currentTime * 1000 - cut.startMs) / (cut.endMs - cut.startMs)));
      if (video.ended || video.error || video.currentTime * 1000 >= cut.endMs) recording.stop();
      else frame = requestAnimationFrame(step);
    };
    step();
    // Nothing is drawn in a hidden page, so the video waits too.
    const wait = () => {
      recording.hold(document.hidden);
      if (document.hidden) video.pause();
      else if (!video.ended) void video.play();
    };
    if (document.hidden) wait();
    document.addEventListener('visibilitychange', wait);
    const file = await recording.file.finally(() => document.removeEventListener('visibilitychange', wait));
    signal?.throwIfAborted();
    if (video.error) throw new Error(video.error.message || 'The video can’t be read to its end.');
    return await cacheBlob(file, 'mp4');
  } finally {
    cancelAnimationFrame(frame);
    video.pause();
    release();
    void sound.close();
  }
}

/** A page plays nothing aloud before it was touched, as when it goes on with a video that was left half-way. */
async function playOnceAllowed(video: HTMLVideoElement, sound: AudioContext) {
  try {
    await video.play();
  } catch (error) {
    if (!(error instanceof DOMException) || error.name !== 'NotAllowedError') throw error;
    await new Promise((touched) => {
      for (const touch of ['click', 'keydown']) addEventListener(touch, touched, { once: true });
    });
    await sound.resume();
    await video.play();
  }
}

/** Encoders want even sides. */
export const even = (pixels: number) => Math.max(2, 2 * Math.round(pixels / 2));
