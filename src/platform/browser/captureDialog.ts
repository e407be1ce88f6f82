import type { PickedMedia } from '../pictures/picker.types';
import { close, openCamera, takePhoto, videoRecorder } from './cameraStream';
import { pictureDialog } from './pictureDialog';

/** Takes one photo or video with the camera. Null when the user backs out; rejects when the camera does not open. */
export async function captureDialog(kind: PickedMedia['kind'], maxSeconds = 60): Promise<PickedMedia | null> {
  const video = document.createElement('video');
  const stage = Object.assign(document.createElement('div'), { className: 'stage' });
  stage.append(video);
  const stream = await openCamera(video, 'back', kind);
  const recorder = videoRecorder();
  let recording = false;
  try {
    if (kind === 'photo') {
      return await pictureDialog('Take a photo', [stage], 'Take photo', async () => ({
        kind,
        ...(await takePhoto(video)),
      }));
    }
    return await pictureDialog('Record a video', [stage], 'Record', async (button): Promise<PickedMedia | null> => {
      if (recording) {
        recorder.stopRecording(); // the first press, still waiting below, answers the video
        return null;
      }
      recording = true;
      button.textContent = 'Stop';
      const startedAt = performance.now();
      const uri = await recorder.start(stream, { muted: false, maxSeconds });
      recording = false;
      button.textContent = 'Record';
      if (!uri) return null; // stopped before the first picture, so the user may try again
      const { videoWidth: width, videoHeight: height } = video;
      return { kind, uri, width, height, durationMs: Math.round(performance.now() - startedAt) };
    });
  } finally {
    recorder.stopRecording();
    close(stream);
  }
}
