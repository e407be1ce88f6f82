import type { CameraHandle } from '../pictures/camera.types';
import { canvasOf, encoded } from './canvas';
import { cacheBlob } from './fileStore';
import { record } from './record';

/** Puts the camera's picture into a video element. */
export async function openCamera(
  video: HTMLVideoElement,
  facing: 'front' | 'back',
  kind: 'photo' | 'video',
): Promise<MediaStream> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: {
      facingMode: facing === 'front' ? 'user' : 'environment',
      // A browser can't always write a larger video as fast as it comes.
      width: { ideal: kind === 'video' ? 1280 : 1920 },
      height: { ideal: kind === 'video' ? 720 : 1080 },
    },
  });
  Object.assign(video, { srcObject: stream, muted: true, playsInline: true });
  await video.play().catch(() => undefined); // the view has left the page meanwhile
  return stream;
}

export const close = (stream: MediaStream | null) => stream?.getTracks().forEach((track) => track.stop());

export async function takePhoto(video: HTMLVideoElement, flash: 'off' | 'on' | 'auto' = 'off') {
  const light = flash === 'on' ? lightOf(video.srcObject) : null;
  await light?.(true);
  const { canvas, context } = canvasOf(video.videoWidth, video.videoHeight);
  context.drawImage(video, 0, 0);
  await light?.(false);
  return { uri: await cacheBlob(await encoded(canvas, 'jpeg', 1), 'jpg'), width: canvas.width, height: canvas.height };
}

/** Switches the camera's light, where the browser lets a page do that. */
function lightOf(stream: MediaProvider | null) {
  const track = stream instanceof MediaStream ? stream.getVideoTracks()[0] : undefined;
  if (!track || !('torch' in track.getCapabilities())) return null;
  return (torch: boolean) => track.applyConstraints({ advanced: [{ torch } as MediaTrackConstraintSet] });
}

/** Records what a stream shows. The microphone opens with the recording and closes with it. */
export function videoRecorder(): Pick<CameraHandle, 'stopRecording'> & {
  start(stream: MediaStream, options: { muted: boolean; maxSeconds: number }): Promise<string | null>;
} {
  let stop = () => {};
  return {
    async start(stream, { muted, maxSeconds }) {
      let stopped = false;
      stop = () => void (stopped = true); // also while the microphone opens
      const sound = muted ? null : await navigator.mediaDevices.getUserMedia({ audio: true });
      let limit: ReturnType<typeof setTimeout> | undefined;
      try {
        if (stopped) return null;
        const tracks = [...stream.getVideoTracks(), ...(sound?.getAudioTracks() ?? [])];
        const recording = record(new MediaStream(tracks), 'video');
        stop = recording.stop;
        limit = setTimeout(recording.stop, maxSeconds * 1000);
        const file = await recording.file;
        return file.size > 0 ? await cacheBlob(file, 'mp4') : null;
      } finally {
        clearTimeout(limit);
        close(sound);
      }
    },
    stopRecording: () => stop(),
  };
}
