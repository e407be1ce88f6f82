/*
 * Tests the recorder against a made-up phone that counts open microphones and wake holds and
 * remembers the audio mode. One test goes through every order of six deeds while the phone's
 * answers are held back; the others let it answer at once and break single parts of it. The last
 * two check how levels become peaks and how lengths are written.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { AudioRecording } from '@/platform/sound/audio.types';
import { peaksOf } from './peaks';
import { createRecorder, type VoiceClip } from './recorder';
import { voiceLength } from './voiceLength';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.useRealTimers());

/**
 * Resolves after the promise callbacks that are ready have run, so the recorder has gone as far as
 * it can without the phone.
 */
const settled = () => new Promise(setImmediate);
const atRest = { open: 0, mode: 'playback', awake: 0 };

/** A phone that does each thing only when the test goes on with what waits, or else at once. */
function phone({ isQuick = false } = {}) {
  // One function for each phone call that is held back, oldest first; calling it lets that call go
  // on.
  const waiting: (() => void)[] = [];
  const now = { ...atRest };
  const later = async <T>(work: () => T): Promise<T> => {
    if (!isQuick) await new Promise<void>((go) => waiting.push(go));
    return work();
  };
  const recording: AudioRecording = {
    level: () => -25,
    lengthMs: () => 2400,
    stop: () =>
      later(() => {
        now.open--;
        return 'file:///clip.m4a';
      }),
  };
  const calls = {
    askForMicrophone: () => later(() => true),
    setAudioMode: (mode: 'playback' | 'recording') => later(() => void (now.mode = mode)),
    startAudioRecording: () =>
      later(() => {
        now.open++;
        // Checked at the moment of opening: a second open microphone would make this 2, and the
        // mode must have been set before.
        expect(now).toMatchObject({ open: 1, mode: 'recording' });
        return recording;
      }),
    keepAwake() {
      now.awake++;
      return () => void now.awake--;
    },
    silence: vi.fn<() => void>(),
  };
  return { waiting, now, recording, calls };
}

it('never records twice at once nor leaves anything open, whatever comes while it starts and stops', async () => {
  const deeds = ['start', 'stop', 'cancel', 'wait'] as const;
  // The six base-4 digits of the run, lowest first, pick the deeds, which makes 4096 orders. Run 6
  // is cancel, stop and then four starts.
  for (let run = 0; run < 4 ** 6; run++) {
    const { waiting, now, calls } = phone();
    const recorder = createRecorder(calls);
    const goOn = async () => {
      // One released call may lead to the next, so the queue is looked at again after each.
      do {
        waiting.shift()?.();
        await settled();
      } while (waiting.length > 0);
    };
    const starts: Promise<boolean>[] = [];
    let last = '';
    for (let rest = run, n = 0; n < 6; n++, rest = Math.floor(rest / 4)) {
      const deed = deeds[rest % 4] ?? 'wait';
      if (deed === 'wait') waiting.shift()?.();
      else if (deed === 'start') starts.push(recorder.start());
      else void recorder[deed]();
      // Waiting is no call to the recorder, so the last real call decides how the run must end.
      if (deed !== 'wait') last = deed;
      await settled();
    }
    await goOn();
    const isOn = last === 'start';
    expect(now).toEqual(isOn ? { open: 1, mode: 'recording', awake: 1 } : atRest);
    // Only the newest start has to report true; one that was overtaken may report false.
    expect(isOn ? await starts.at(-1) : true).toBe(true);
    recorder.cancel();
    await goOn();
    expect(now).toEqual(atRest);
  }
});

it('gives the file with its length and its loudness', async () => {
  vi.useFakeTimers();
  const { calls, recording } = phone({ isQuick: true });
  const recorder = createRecorder(calls);
  // NaN is dropped, and so are the nulls once the list is used up. The other four become peaks:
  // −60 counts as −50 and gives 0, −25 gives 50, −12.5 gives 75, and 3 counts as 0 and gives 100.
  const levels = [-60, Number.NaN, -25, -12.5, 3];
  recording.level = () => levels.shift() ?? null;
  expect(await recorder.start()).toBe(true);
  expect(calls.silence).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(800);
  // The phone's 2400 ms round to 2 seconds.
  expect(await recorder.stop()).toEqual({ uri: 'file:///clip.m4a', seconds: 2, peaks: [0, 50, 75, 100] });
  expect(await recorder.stop()).toBeNull();
});

const throws = () => {
  throw new Error('broken');
};
const fails = async () => throws();

function stayRecording({ calls }: ReturnType<typeof phone>) {
  const { setAudioMode } = calls;
  calls.setAudioMode = async (mode) => {
    // The mode does change before the error, so the check for 'playback' at the end still holds.
    await setAudioMode(mode);
    if (mode === 'playback') throws();
  };
}

const clip = { uri: 'file:///clip.m4a', seconds: 2, peaks: [] };

// Loudness fails in all of these cases, hence the empty peaks. Where the length fails too, the
// clock steps in: 7000 ms have passed since the start, so 7 seconds.
it.each<[string, (broken: ReturnType<typeof phone>) => void, VoiceClip | null]>([
  ['its length can’t be read', ({ recording }) => (recording.lengthMs = throws), { ...clip, seconds: 7 }],
  ['its loudness can’t be read', () => {}, clip],
  ['the phone stays set for recording', stayRecording, clip],
  ['it can’t be ended', ({ recording }) => (recording.stop = fails), null],
  ['the phone has written nothing', ({ recording }) => (recording.stop = async () => null), null],
])('keeps what there is of a recording when %s', async (_, breakIt, expected) => {
  vi.useFakeTimers();
  const broken = phone({ isQuick: true });
  broken.recording.level = throws;
  breakIt(broken);
  const recorder = createRecorder(broken.calls);
  await recorder.start();
  vi.advanceTimersByTime(7000);
  expect(await recorder.stop()).toEqual(expected);
  // The open count is left out, because the replaced stops never lower it.
  expect(broken.now).toMatchObject({ mode: 'playback', awake: 0 });
});

it('says why it doesn’t record, and goes back to rest', async () => {
  const { calls, now } = phone({ isQuick: true });
  expect(await createRecorder({ ...calls, askForMicrophone: async () => false }).start()).toBe(false);
  const recorder = createRecorder({ ...calls, startAudioRecording: fails });
  // Unlike a refused microphone, which gives false, a failed opening reaches the caller as an
  // error, after the mode and the wake hold have been given back.
  await expect(recorder.start()).rejects.toThrow('broken');
  expect(now).toEqual(atRest);
});

it.each([0, 1, 25, 32, 33, 40, 63, 750])('draws %s levels in at most 32 steps that hold all of them', (count) => {
  // Only the last level is loud, so a split that lost the end would miss the 100. With 33 levels
  // the last step holds two of them.
  const peaks = peaksOf(Array.from({ length: count }, (_, n) => (n === count - 1 ? 0 : -50)));
  expect(peaks).toEqual(Array.from({ length: Math.min(32, count) }, (_, n) => (n === peaks.length - 1 ? 100 : 0)));
});

// Lengths are rounded, so 59.5 carries over into the minute; minutes run past 59 without hours.
it.each([
  [7, '0:07'],
  [59.5, '1:00'],
  [3600, '60:00'],
  [-2, '0:00'],
  [Number.NaN, '0:00'],
])('shows %s seconds as %s', (seconds, text) => {
  expect(voiceLength(seconds)).toBe(text);
});
