import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { report, reported } from '@/backend/client/report';
import { cleanMomentPhoto, pickMomentPhoto } from '@/backend/media/photoPicking';
import { dropCached } from '@/backend/media/videoCache';
import { VIDEO_MAX_SECONDS } from '@/backend/models/momentLimits';
import { useFocused } from '@/design/motion/useAwake';
import type { CameraHandle } from '@/platform/pictures/camera.types';
import { files } from '@/platform/files/files';
import type { StoredImage } from '@/platform/pictures/images.types';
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
  /** The user has stopped it, which the camera doesn't hear before it has begun. */
  const isStopped = useRef(false);
  const isOpen = useRef(true);
  const isRecording = startedAt !== null;
  const isMuted = microphone.access?.granted === false;

  // A call that comes in wants the camera and the microphone. What was recorded until then is kept.
  const isFocused = useFocused();
  useEffect(() => {
    if (isFocused) return;
    isStopped.current = true;
    camera.current?.stopRecording();
  }, [isFocused]);
  const isOn = isFocused || isRecording;
  if (!isOn && isReady) setReady(false);

  // Sooner than other effects: the camera is still there.
  useLayoutEffect(() => {
    isOpen.current = true;
    const handle = camera;
    return () => {
      isOpen.current = false;
      handle.current?.stopRecording();
    };
  }, []);

  function handBack(result: CameraResult) {
    const uri = result.kind === 'photo' ? result.photo.uri : result.uri;
    if (isOpen.current) onDone(result);
    else void dropCached(uri);
  }
  const refuse = (sentence: string) => isOpen.current && onRefused(sentence);

  async function whileBusy(work: () => Promise<unknown>) {
    setBusy(true);
    await work();
    setBusy(false);
  }

  const snap = () =>
    whileBusy(async () => {
      try {
        const taken = await camera.current?.takePhoto();
        if (!taken) return;
        const photo = await cleanMomentPhoto(taken.uri, taken.width, taken.height).finally(() =>
          files.remove(taken.uri).catch(reported('camera.drop')),
        );
        handBack({ kind: 'photo', photo });
      } catch (error) {
        report(error, 'camera.photo');
        refuse("We couldn't take that photo. Try again.");
      }
    });

  async function startRecording() {
    if (isMuted && microphone.access?.mayAsk) {
      await whileBusy(microphone.ask);
      isHeld.current = false; // no finger holds on while the system asks
    }
    setElapsed(0);
    isStopped.current = false;
    setStartedAt(Date.now());
  }

  const record = useEffectEvent(async () => {
    try {
      const uri = await camera.current?.record({ maxSeconds: VIDEO_MAX_SECONDS });
      if (uri) handBack({ kind: 'video', uri });
    } catch (error) {
      report(error, 'camera.video');
      refuse("We couldn't record that video. Try again.");
    }
    isHeld.current = false;
  });

  // Not before the camera has been drawn anew: it may just have learned that there is a microphone.
  useEffect(() => {
    if (startedAt === null) return;
    void record().then(() => setStartedAt(null));
    const beat = setInterval(() => {
      setElapsed(Math.floor((Date.now() - startedAt) / 1_000));
      if (isStopped.current) camera.current?.stopRecording();
    }, TICK_MS);
    return () => clearInterval(beat);
  }, [startedAt]);

  function stopRecording() {
    isStopped.current = true;
    camera.current?.stopRecording();
  }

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
    /** The camera is open only while somebody can see it. */
    isOn,
    isReady,
    onReady: () => setReady(true),
    isBusy,
    isRecording,
    elapsed: isRecording ? elapsed : 0,
    isMuted,
    /** A recording has no sound. Before it begins, the user may still be asked for it. */
    isSilent: isMuted && (isRecording || !microphone.access?.mayAsk),
    /** A tap on the shutter. */
    press() {
      if (!canShoot) return;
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
      if (isHeld.current) stopRecording();
      isHeld.current = false;
    },
    gallery() {
      if (isBusy || isRecording) return;
      void whileBusy(() => (kind === 'photo' ? pickPhoto() : pickVideo()).catch(reported('camera.gallery')));
    },
  };
}
