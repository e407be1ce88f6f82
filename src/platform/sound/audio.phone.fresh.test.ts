/*
 * Tests the phone's audio module against a fake library that notes in one list what it is told and
 * what is released. The tests share that record, so those that check it from the start empty it
 * first.
 */
import { expect, it, vi } from 'vitest';
import { createAudioPlayer, setAudioMode, startAudioRecording } from './audio.ts';
import { callSound } from './callSound';

type Update = { playing: boolean; isLoaded: boolean; currentTime?: number; didJustFinish?: boolean; error?: string };

/**
 * Hoisted because the mock factory runs before the imports. Tests swap the answer and the
 * preparation to play a phone that fails.
 */
const phone = vi.hoisted(() => ({
  update: null as ((update: Update) => void) | null,
  given: [] as string[],
  answer: {} as { url?: string },
  prepare: async () => {},
}));

vi.mock('expo-audio', () => ({
  createAudioPlayer: () => ({
    addListener(_: string, listener: (update: Update) => void) {
      phone.update = listener;
      return { remove: () => phone.given.push('listener') };
    },
    pause() {},
    remove() {},
    release: () => phone.given.push('player'),
  }),
  setAudioModeAsync: async ({ allowsRecording }: { allowsRecording: boolean }) =>
    void phone.given.push(allowsRecording ? 'recording' : 'playback'),
  RecordingPresets: { HIGH_QUALITY: { android: {} } },
  AudioModule: {
    AudioRecorder: class {
      /**
       * Set even when nothing was written, so a recorder's address alone proves no file.
       */
      uri = 'file:///cache/Audio/recording.m4a';
      prepareToRecordAsync = () => phone.prepare();
      record() {}
      stop = async () => phone.answer;
      release = () => phone.given.push('recorder');
    },
  },
}));

it('stays failed, though the phone’s next words are those of a player that loads', () => {
  const player = createAudioPlayer('file:///cache/broken.m4a');
  const heard: string[] = [];
  player.listen({ onStatus: (status, error) => heard.push(`${status} ${error}`), onTime: () => heard.push('time') });
  // Neither loaded nor failed: the status stays 'loading' and nobody is told.
  phone.update?.({ playing: false, isLoaded: false });
  phone.update?.({ playing: false, isLoaded: false, error: 'Source error' });
  // Without an error or a loaded player the last status is kept, here 'failed', so the listener
  // hears nothing more.
  phone.update?.({ playing: false, isLoaded: false });
  expect(player.status).toBe('failed');
  expect(heard).toEqual(['failed Source error']);
  player.release();
  expect(phone.given).toEqual(['listener', 'player']);
});

it('gives no address for a recording that the phone could not write', async () => {
  // The answer is still empty here, so there is no url to give.
  expect(await (await startAudioRecording()).stop()).toBeNull();
  phone.answer = { url: 'file:///cache/Audio/recording.m4a' };
  expect(await (await startAudioRecording()).stop()).toBe(phone.answer.url);
});

it('gives the microphone back when it can’t get ready to record', async () => {
  phone.given = [];
  phone.prepare = () => Promise.reject(new Error('in use'));
  await expect(startAudioRecording()).rejects.toThrow('in use');
  expect(phone.given).toEqual(['recorder']);
});

it('leaves the sound to a call, and takes up the last wish after it', async () => {
  phone.given = [];
  callSound.set(1);
  await setAudioMode('recording');
  // Replaces the waiting 'recording'; only the last wish is kept.
  await setAudioMode('playback');
  callSound.set(null);
  // Comes before the timer that the null started, which then finds a call again and leaves the
  // wish waiting.
  callSound.set(1); // the call has only looked for headsets again
  // Gives that timer time to run, so the empty list proves that it held back.
  await new Promise((done) => setTimeout(done, 10));
  expect(phone.given).toEqual([]);
  callSound.set(null);
  await vi.waitFor(() => expect(phone.given).toEqual(['playback']));
  // With no call on, the mode is set at once.
  await setAudioMode('recording');
  expect(phone.given).toEqual(['playback', 'recording']);
});
