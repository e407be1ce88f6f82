/*
 * Checks the sounds of a call by what goes to the audio output and by the calls to
 * navigator.vibrate. The spy in listen has to be in place before a tone starts, because it hears
 * only connections made after it. What listen returns is then polled until sound is there or gone.
 * The last test checks that a listener hears the route once a call starts.
 */
import { afterEach, expect, it, vi } from 'vitest';
import type { RouteStatus } from './audioRoutes';
import { callAudio } from './callAudio';

const patience = { timeout: 10_000 };

afterEach(() => {
  callAudio.stopRingtone();
  callAudio.stopRingback();
  vi.restoreAllMocks();
});

/** Listens in on what the page sends to its loudspeaker. */
function listen() {
  const loudspeakers: AnalyserNode[] = [];
  const connect = AudioNode.prototype.connect as (target: AudioNode) => AudioNode;
  vi.spyOn(AudioNode.prototype, 'connect').mockImplementation(function (this: AudioNode, target: unknown) {
    const ear = new AnalyserNode(this.context as AudioContext);
    loudspeakers.push(ear);
    // The connect saved above is used here, since the replaced one would call itself without end.
    connect.call(this, ear);
    return connect.call(ear, target as AudioNode);
  });
  return () =>
    loudspeakers.some((ear) => {
      const samples = new Float32Array(ear.fftSize);
      ear.getFloatTimeDomainData(samples);
      // A wave passes through zero, so one quiet sample means nothing; a single one beyond 0.05 in
      // the window counts as sound.
      return ear.context.state === 'running' && samples.some((sample) => Math.abs(sample) > 0.05);
    });
}

it('rings and vibrates until stopped', async () => {
  const isLoud = listen();
  const vibrate = vi.spyOn(navigator, 'vibrate').mockReturnValue(true);
  callAudio.startRingtone([0, 600, 400], 40);
  await vi.waitUntil(isLoud, patience);
  expect(vibrate).toHaveBeenLastCalledWith([0, 0, 600, 400]);
  callAudio.stopRingtone();
  expect(vibrate).toHaveBeenLastCalledWith(0);
  await vi.waitUntil(() => !isLoud(), patience);
});

it('gives a ring up after its time', async () => {
  const vibrate = vi.spyOn(navigator, 'vibrate').mockReturnValue(true);
  callAudio.startRingtone([0, 600], 0.1);
  await vi.waitFor(() => expect(vibrate).toHaveBeenLastCalledWith(0), patience);
});

it('tells a call that starts where its sound goes', async () => {
  const told = vi.fn<(status: RouteStatus) => void>();
  const release = callAudio.onRoutes(told);
  callAudio.start('audio');
  await vi.waitFor(() => expect(told).toHaveBeenCalledWith({ routes: ['speaker'], selected: 'speaker' }));
  release();
});
