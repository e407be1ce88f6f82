import { useEffect, useRef, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { cleanMomentPhoto, pickMomentPhoto } from '@/backend/media/photoPicking';
import { VIDEO_MAX_SECONDS } from '@/backend/models/momentLimits';
import type { CameraHandle } from '@/platform/camera.types';
import { files } from '@/platform/files';
import type { StoredImage } from '@/platform/images.types';
import { useAccess } from '@/ui/useAccess';
import { type PickedVideo, pickMomentVideo } from '../outbox/momentVideo';
import { isVideoCropAvailable } from './videoCrop';

export type CameraResult = { kind: 'photo'; photo: StoredImage } | ({ kind: 'video' } & PickedVideo);

type Options = {
  kind: 'photo' | 'video';
  onDone: (result: CameraResult) => void;
  /** Nothing came, and the sentence says why. */
  onRefused: (sentence: string) => void;
};

const TICK_MS = 250;

/** What the camera screen does. What comes after it was closed is deleted. */
export function useMomentCamera({ kind, onDone, onRefused }: Options) {
  const camera = useRef<CameraHandle>(null);
  const microphone = useAccess('microphone');
  const [isReady, setReady] = useState(false);
  const [isBusy, setBusy] = useState(false);
  const [startedAt, setStartedAt] = useState<number | null>(null);
  const [elapsed, setElapsed] = useState(0);
  const isHeld = useRef(false);
  const isOpen = useRef(true);
  const isRecording = startedAt !== null;

  useEffect(() => {
    isOpen.current = true;
    const handle = camera;
    return () => {
      isOpen.current = false;
      handle.current?.stopRecording();
    };
  }, []);

  useEffect(() => {
    if (startedAt === null) return;
    const beat = setInterval(() => setElapsed(Math.floor((Date.now() - startedAt) / 1_000)), TICK_MS);
    return () => clearInterval(beat);
  }, [startedAt]);

  function handBack(result: CameraResult) {
    const uri = result.kind === 'photo' ? result.photo.uri : result.uri;
    if (isOpen.current) onDone(result);
    else void files.remove(uri).catch(reported('camera.drop'));
  }
  const refuse = (sentence: string) => isOpen.current && onRefused(sentence);

  async function whileBusy(work: () => Promise<void>) {
    setBusy(true);
    await work();
    setBusy(false);
  }

  const snap = () =>
    whileBusy(async () => {
      try {
        const taken = await camera.current?.takePhoto();
        if (!taken) return;
        const photo = await cleanMomentPhoto(taken.uri, taken.width, taken.height);
        await files.remove(taken.uri).catch(reported('camera.drop'));
        handBack({ kind, photo } as CameraResult);
      } catch (error) {
        report(error, 'camera.photo');
        refuse("We couldn't take that photo. Try again.");
      }
    });

  async function startRecording() {
    if (microphone.access && !microphone.access.granted && microphone.access.mayAsk) await microphone.ask();
    if (!isOpen.current) return;
    setElapsed(0);
    setStartedAt(Date.now());
    try {
      const uri = await camera.current?.record({ maxSeconds: VIDEO_MAX_SECONDS });
      if (uri) handBack({ kind: 'video', uri });
    } catch (error) {
      report(error, 'camera.video');
      refuse("We couldn't record that video. Try again.");
    }
    isHeld.current = false;
    setStartedAt(null);
  }
  const stopRecording = () => camera.current?.stopRecording();

  async function pickPhoto() {
    const photo = await pickMomentPhoto();
    if ('uri' in photo) handBack({ kind: 'photo', photo });
    else if ('denied' in photo) refuse('Allow access to your photos to choose one.');
  }

  async function pickVideo() {
    const video = await pickMomentVideo({ allowLong: isVideoCropAvailable() });
    if ('uri' in video) handBack({ kind: 'video', ...video });
    else if ('denied' in video) refuse('Allow access to your videos to choose one.');
    else if ('refused' in video) refuse(video.refused);
  }

  const canShoot = isReady && !isBusy;
  return {
    camera,
    isReady,
    onReady: () => setReady(true),
    isBusy,
    isRecording,
    elapsed: isRecording ? elapsed : 0,
    isSilent: kind === 'video' && microphone.access !== null && !microphone.access.granted,
    /** A tap on the shutter. */
    press() {
      if (!canShoot || isHeld.current) return;
      if (kind === 'photo') void snap();
      else if (isRecording) stopRecording();
      else void startRecording();
    },
    hold() {
      if (!canShoot || kind === 'photo' || isRecording) return;
      isHeld.current = true;
      void startRecording();
    },
    letGo() {
      if (isHeld.current && isRecording) stopRecording();
    },
    gallery() {
      if (isBusy || isRecording) return;
      void whileBusy(() => (kind === 'photo' ? pickPhoto() : pickVideo()).catch(reported('camera.gallery')));
    },
  };
}
