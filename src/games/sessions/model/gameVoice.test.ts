/*
 * Feeds push-to-talk gestures through micGesture one at a time and checks after each whether the
 * microphone is open.
 */
import { expect, it } from 'vitest';
import { MIC_IDLE, type MicEvent, micGesture, micOpen } from './gameVoice';

const [press, release, cancel, toggle] = (['press', 'release', 'cancel', 'toggle'] as const).map((type) => ({ type }));
/**
 * Takes the distance upwards: up(64) is a dy of -64, just enough to lock, and up(63) falls one
 * short.
 */
const up = (by: number): MicEvent => ({ type: 'move', dy: -by });

it.each<[string, (MicEvent | undefined)[], boolean[]]>([
  ['talks while held', [press, release], [true, false]],
  [
    'stays on after a slide up, until the next tap',
    [press, up(64), release, press, release],
    [true, true, true, true, false],
  ],
  ['takes a short slide for none', [press, up(63), release], [true, true, false]],
  ['closes when the touch is taken away', [press, up(64), cancel], [true, true, false]],
  ['turns on and off with one press', [toggle, toggle], [true, false]],
  ['lets go of a hold', [press, toggle, release], [true, false, false]],
  ['knows no slide without a press', [up(90), release], [false, false]],
])('the microphone %s', (_, events, open) => {
  // Carried from event to event, so each gesture starts in the state that the last one left.
  let mic = MIC_IDLE;
  expect(events.map((event) => micOpen((mic = event ? micGesture(mic, event) : mic)))).toEqual(open);
});
