/*
 * Shows the camera in a video element and takes photos, recordings and QR codes from it. One
 * effect opens a stream for the wanted side and kind, and closes it when either changes or the
 * component goes. Photos and recordings throw until that stream is in the element. Scanning has a
 * timer of its own, which runs only while `onCode` is given.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { View } from 'react-native';
import { close, openCamera, takePhoto, videoRecorder } from '../browser/cameraStream';
import { canvasOf } from '../browser/canvas';
import type { CameraProps } from './camera.types';

const SCAN_EVERY_MS = 250;
/** Codes are found as well in a small picture, and much sooner. */
const SCAN_WIDTH = 640;

export function Camera({
  ref,
  facing,
  kind = 'photo',
  flash,
  muted = false,
  onReady,
  onFailed,
  onCode,
  style,
}: CameraProps) {
  const video = useRef<HTMLVideoElement>(null);
  const [recorder] = useState(videoRecorder);
  // Effect events call the newest callback without being a dependency. A parent that passes a new
  // function on each render therefore doesn't make the camera open again.
  const ready = useEffectEvent(() => onReady?.());
  const failed = useEffectEvent((reason: string) => onFailed?.(reason));
  const seen = useEffectEvent((text: string) => onCode?.(text));

  useEffect(() => {
    let stream: MediaStream | null = null;
    let left = false;
    if (!video.current) return;
    openCamera(video.current, facing, kind).then(
      (opened) => {
        stream = opened;
        // The camera may open after the cleanup has run. The cleanup had only null to close then,
        // so the late stream is closed here, or the camera would stay on.
        if (left) close(opened);
        else ready();
      },
      (error: unknown) => left || failed(String(error)),
    );
    return () => {
      left = true;
      recorder.stopRecording();
      close(stream);
    };
  }, [facing, kind, recorder]);

  // The effect depends on this boolean and not on the function. Otherwise a parent that renders
  // more often than every 250 ms would restart the timer each time, and no scan would ever run.
  const scans = onCode !== undefined;
  useEffect(() => {
    if (!scans) return;
    const scan = async () => {
      const text = video.current && (await codeIn(video.current));
      if (text) seen(text);
    };
    const timer = setInterval(() => void scan(), SCAN_EVERY_MS);
    return () => clearInterval(timer);
  }, [scans]);

  useImperativeHandle(ref, () => {
    const element = () => {
      if (!(video.current?.srcObject instanceof MediaStream)) throw new Error('The camera is not ready.');
      return { shown: video.current, stream: video.current.srcObject };
    };
    return {
      takePhoto: async () => takePhoto(element().shown, flash),
      record: async ({ maxSeconds }) => recorder.start(element().stream, { muted, maxSeconds }),
      stopRecording: recorder.stopRecording,
    };
  });

  // People expect to see themselves as in a mirror. Pictures are taken as others see them.
  const mirrored = facing === 'front' ? 'scaleX(-1)' : undefined;
  return (
    <View style={[{ overflow: 'hidden' }, style]}>
      <video ref={video} style={{ width: '100%', height: '100%', objectFit: 'cover', transform: mirrored }} />
    </View>
  );
}

async function codeIn(video: HTMLVideoElement): Promise<string | null> {
  if (video.readyState < video.HAVE_CURRENT_DATA || video.videoWidth === 0) return null;
  // Loaded with the first frame to be scanned. Later scans get the same module without another
  // fetch.
  const { default: readCode } = await import('jsqr');
  // A video of 1920 × 1080 is scaled by a third to 640 × 360. One of 480 pixels across stays as it
  // is, since the scale never goes above 1.
  const scale = Math.min(1, SCAN_WIDTH / video.videoWidth);
  const { canvas, context } = canvasOf(video.videoWidth * scale, video.videoHeight * scale);
  context.drawImage(video, 0, 0, canvas.width, canvas.height);
  const { data, width, height } = context.getImageData(0, 0, canvas.width, canvas.height);
  return readCode(data, width, height)?.data || null;
}
