import type { Audio } from './audio.types';
import { elementPlayer } from '../browser/elementPlayer';
import { cacheBlob } from '../browser/fileStore';
import { record } from '../browser/record';

/** In a browser's bundle a sound file of the app is its address. */
export const createAudioPlayer: Audio['createAudioPlayer'] = (source, options) =>
  elementPlayer(document.createElement('audio'), { uri: String(source) }, options);

export const startAudioRecording: Audio['startAudioRecording'] = async () => {
  const stream = await navigator.mediaDevices.getUserMedia({ audio: { channelCount: 1 } });
  const context = new AudioContext();
  const close = () => {
    for (const track of stream.getTracks()) track.stop();
    void context.close();
  };
  try {
    const meter = context.createAnalyser();
    context.createMediaStreamSource(stream).connect(meter);
    const samples = new Float32Array(meter.fftSize);
    const recording = record(stream, 'audio', 48_000);
    const startedAt = performance.now();
    return {
      level() {
        meter.getFloatTimeDomainData(samples);
        const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
        return peak > 0 ? Math.min(0, 20 * Math.log10(peak)) : -160; // the phone's word for silence
      },
      lengthMs: () => performance.now() - startedAt,
      async stop() {
        recording.stop();
        const clip = await recording.file.finally(close);
        return clip.size > 0 ? cacheBlob(clip, 'm4a') : null;
      },
    };
  } catch (error) {
    close(); // this browser can't record, and need not listen any longer
    throw error;
  }
};

/** A page has no audio session; the browser mixes by itself. */
export const setAudioMode: Audio['setAudioMode'] = async () => {};
