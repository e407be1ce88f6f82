/*
 * Checks the way from raw statistics to the list of who speaks: the detector's timing, the reading
 * of levels, the giving of colours, and the polling that joins them to the call's state. The first
 * three are tested alone with plain values. The last runs on a fake call whose loudness and
 * visibility the test changes as it goes, under fake timers.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { SPEAKING_COLOURS } from '@/design/tokens/speakers';
import type { Peer, Statistics } from '@/platform/sound/webrtc.types';
import { fakePeer } from '../../calls.fake';
import type { PeerLink } from '../sessionCore';
import { assignColours } from './assignColours';
import { audioLevels } from './audioLevels';
import { createLevels } from './levels';
import { fakeCore } from './sessionCore.fake';
import { SELF, SpeakingDetector } from './speakers';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const statistics = (...entries: unknown[]): Statistics => ({
  forEach: (each) => entries.forEach((entry, index) => each(entry, String(index))),
});

it('takes neither a knock for speech nor a breath for its end', () => {
  const detector = new SpeakingDetector();
  const speaks = (level: number, now: number) => detector.step(new Map([['a', level]]), now).length > 0;
  // Loud from 0 to 149 ms is too short, and the silence at 150 ends the run.
  expect([speaks(0.02, 0), speaks(0.02, 149), speaks(0, 150)]).toEqual([false, false, false]);
  // A new run begins at 200 and counts as speech once it has lasted 150 ms, at 350.
  expect([speaks(0.02, 200), speaks(0.02, 350)]).toEqual([false, true]);
  // Last loud at 350, so speech still holds after 599 ms of quiet and ends after 600. A level that
  // is no number counts as quiet.
  expect([speaks(0, 949), speaks(Number.NaN, 950)]).toEqual([true, false]);
  // Just under the threshold, even seven seconds are no speech.
  expect([speaks(0.019, 2000), speaks(0.019, 9000)]).toEqual([false, false]);
  speaks(1, 10_000);
  // Naming `a` as silenced throws away the run begun at 10,000. At 10,300 it has to start over,
  // though 300 ms have passed.
  expect(detector.step(new Map([['a', 1]]), 10_200, ['a'])).toEqual([]);
  expect(speaks(1, 10_300)).toBe(false);
});

it.each<[string, unknown[], { remote: number | null; local: number | null }]>([
  [
    'the two sides of a browser',
    [
      { type: 'inbound-rtp', kind: 'video', audioLevel: 1 },
      { type: 'inbound-rtp', kind: 'audio', audioLevel: 0.5 },
      { type: 'media-source', kind: 'audio', audioLevel: 0.25 },
    ],
    { remote: 0.5, local: 0.25 },
  ],
  [
    'an older phone that counts in 16 bits',
    [
      { type: 'track', kind: 'audio', audioLevel: '16383.5' },
      { type: 'track', kind: 'audio', remoteSource: true, audioLevel: 40_000 },
    ],
    { remote: 1, local: 0.5 },
  ],
  ['nothing', [null, 'loud', { type: 'inbound-rtp', kind: 'audio', audioLevel: -1 }], { remote: null, local: null }],
])('hears %s', (_, entries, levels) => {
  expect(audioLevels(statistics(...entries))).toEqual(levels);
});

it('leaves everybody their colour while others come and go', () => {
  // Everybody prefers the same colour, so that each case is a clash.
  const people = (...ids: string[]) => ids.map((id) => ({ id, preferred: 1 }));
  const first = assignColours(people('a', 'b'), 3);
  expect([...first]).toEqual([
    ['a', 1],
    ['b', 2],
  ]);
  // `b` keeps 2 although `c` comes first in the list, and `c` gets the 1 that `a` left free.
  const next = assignColours(people('c', 'b'), 3, first);
  expect([next.get('b'), next.get('c')]).toEqual([2, 1]);
  // With two colours for three people none is free for `c`, who shares the preferred one.
  expect(assignColours(people('a', 'b', 'c'), 2).get('c')).toBe(1);
  // -1.5 is cut to -1, which wraps round to 2 of 0 to 2.
  expect(assignColours([{ id: 'a', preferred: -1.5 }], 3).get('a')).toBe(2);
  expect(assignColours(people('a'), 0).size).toBe(0);
  expect(SPEAKING_COLOURS.length).toBeGreaterThanOrEqual(8);
});

function call() {
  // Read anew at each poll, so a test changes the loudness by writing here.
  const heard = { noor: 0, me: 0 };
  let inFront = true;
  let follow: (inFront: boolean) => void = () => {};
  const { core, links } = fakeCore(
    {},
    {
      foreground: {
        isInFront: () => inFront,
        onFrontChange: (listener) => {
          follow = listener;
          return () => void (follow = () => {});
        },
      },
    },
  );
  const reads = vi.fn<() => void>();
  const end = (type: string, level: () => number) => ({
    track: { kind: 'audio' },
    async getStats() {
      reads();
      return statistics({ type, kind: 'audio', audioLevel: level() });
    },
  });
  const connection = {
    getSenders: () => [end('media-source', () => heard.me)],
    getReceivers: () => [end('inbound-rtp', () => heard.noor)],
  } as unknown as Peer;
  const link: PeerLink = {
    device: 'n',
    userId: 'noor',
    connection,
    peer: fakePeer('Noor'),
    videoSlot: null,
    everUp: true,
  };
  links.set('n', link);
  return {
    core,
    heard,
    reads,
    levels: createLevels(core),
    // Changes what `isInFront` says before telling the listener, which asks for it again.
    show(on: boolean) {
      inFront = on;
      follow(on);
    },
  };
}

it('says who speaks, and asks nobody while the call can’t be seen', async () => {
  const { core, heard, reads, levels, show } = call();
  const speaking = async (ms = 600) => {
    await vi.advanceTimersByTimeAsync(ms);
    return core.state().speaking;
  };
  levels.watch();
  Object.assign(heard, { noor: 0.4, me: 0.4 });
  expect(await speaking()).toEqual([SELF, 'noor']);
  core.set({ muted: true });
  // Takes this user off the list at once, without waiting for the next poll.
  levels.silenceSelf();
  expect(core.state().speaking).toEqual(['noor']);
  expect(await speaking()).toEqual(['noor']);

  show(false);
  expect(core.state().speaking).toEqual([]);
  // Forgets the reads made while the call was in view, so that only later ones count.
  reads.mockClear();
  await speaking();
  expect(reads).not.toHaveBeenCalled();
  // The small window counts as being seen, though the app is still not in front.
  levels.setInWindow(true);
  expect(await speaking()).toEqual(['noor']);
  levels.setInWindow(false);
  expect(core.state().speaking).toEqual([]);
  show(true);
  levels.end();
  // The call was in view again and polling, so this shows that `end` clears the interval.
  expect(vi.getTimerCount()).toBe(0);
});
