/*
 * Runs the page's call sounds through real audio nodes and listens to the signal, to tell when a
 * ring is heard and when it has ended. A last test checks that a starting call reports its route.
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
  // Puts an analyser between each node and its target. It passes the sound on unchanged, and the
  // target is still returned, so chained connections work.
  vi.spyOn(AudioNode.prototype, 'connect').mockImplementation(function (this: AudioNode, target: unknown) {
    const ear = new AnalyserNode(this.context as AudioContext);
    loudspeakers.push(ear);
    // Calls the original connect, as the replaced one would call itself without end.
    connect.call(this, ear);
    return connect.call(ear, target as AudioNode);
  });
  const isLoud = (ear: AnalyserNode) => {
    const samples = new Float32Array(ear.fftSize);
    ear.getFloatTimeDomainData(samples);
    // Samples run from -1 to 1, so this asks for a twentieth of full strength.
    return samples.some((sample) => Math.abs(sample) > 0.05);
  };
  return {
    rings: () => loudspeakers.some(isLoud),
    // Between two rings there is silence as well, but only the end closes the sound.
    isOver: () => loudspeakers.every(({ context }) => context.state === 'closed'),
  };
}

it.each<[string, number, () => void]>([
  ['until stopped', 40, () => callAudio.stopRingtone()],
  ['for its time', 3, () => {}],
])('rings %s', async (_, seconds, end) => {
  const sound = listen();
  callAudio.startRingtone(seconds, []);
  // Has to come first: with no node connected yet, isOver would be true of an empty list.
  await vi.waitUntil(sound.rings, patience);
  expect(sound.isOver()).toBe(false);
  // Does nothing in the second case, where the ring must end by itself after 3 seconds, well
  // within the 10 allowed.
  end();
  await vi.waitUntil(sound.isOver, patience);
});

it('tells a call that starts where its sound goes', async () => {
  const told = vi.fn<(status: RouteStatus) => void>();
  // Listens before the call starts, so the first report can't be missed.
  const release = callAudio.onRoutes(told);
  callAudio.start('audio');
  await vi.waitFor(() => expect(told).toHaveBeenCalledWith({ routes: ['speaker'], selected: 'speaker' }));
  release();
});
