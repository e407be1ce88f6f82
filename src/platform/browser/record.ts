/** The first of these that the browser writes. Phones play H.264 with the least effort. */
const VIDEO = ['video/mp4;codecs=avc1.42E028,mp4a.40.2', 'video/mp4;codecs=avc1.42E028,opus', 'video/mp4'];
const AUDIO = ['audio/mp4'];
/** A browser that has just begun to write pictures lags behind, and loses those which it has not written at the end. */
const VIDEO_LAG_MS = 1_000;

/** Records a stream as MP4, from now until `stop` or until the stream ends. */
export function record(stream: MediaStream, kind: 'audio' | 'video', bitRate?: number) {
  const mimeType = (kind === 'audio' ? AUDIO : VIDEO).find((type) => MediaRecorder.isTypeSupported(type));
  if (!mimeType) throw new Error('This browser can’t write MP4.');
  const recorder = new MediaRecorder(stream, {
    mimeType,
    ...(kind === 'audio' ? { audioBitsPerSecond: bitRate } : { videoBitsPerSecond: bitRate }),
  });
  const pieces: Blob[] = [];
  recorder.addEventListener('dataavailable', ({ data }) => pieces.push(data));
  const file = new Promise<Blob>((resolve, reject) => {
    recorder.addEventListener('stop', () => resolve(new Blob(pieces, { type: `${kind}/mp4` })));
    recorder.addEventListener('error', () => reject(new Error('The recording could not be written.')));
  });
  recorder.start();
  return {
    file,
    /** Leaves out what comes until it is called with false. */
    hold(on: boolean) {
      if (recorder.state !== 'inactive') recorder[on ? 'pause' : 'resume']();
    },
    stop() {
      if (recorder.state === 'inactive') return;
      recorder.pause();
      setTimeout(() => recorder.state === 'inactive' || recorder.stop(), kind === 'video' ? VIDEO_LAG_MS : 0);
    },
  };
}
