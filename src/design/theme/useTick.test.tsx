/*
 * Records the time of every render of a view that uses `useTick`, under a fake clock that starts
 * at 0. The recorded list therefore shows both how often the view was drawn and when, in
 * milliseconds.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { useTick } from './useTick';

const DAY = 86_400_000;
let release = () => {};

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers({ now: 0, toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
});
afterEach(() => {
  // Unmounts while the clock is still fake, so that the hook clears its timers on the clock that
  // set them.
  act(release);
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** The times for which a view is drawn, from 0 on. */
function ticks(until?: number | null, enabled?: boolean): number[] {
  const times: number[] = [];
  function View() {
    times.push(useTick(until, enabled));
    return null;
  }
  const root = createRoot(document.createElement('div'));
  release = () => root.unmount();
  act(() => root.render(<View />));
  return times;
}

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

it('draws every half minute while the app is in front, and when it comes back', () => {
  const times = ticks();
  pass(30_000);
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  act(() => document.dispatchEvent(new Event('visibilitychange')));
  // The beat at 60,000 falls into the hidden time and draws nothing; the return at 65,000 does.
  pass(35_000);
  visibility.mockReturnValue('visible');
  act(() => document.dispatchEvent(new Event('visibilitychange')));
  expect(times).toEqual([0, 30_000, 65_000]);
});

// 1000 + 250 gives 1250, -1000 + 250 is raised to 0, and 30 days are cut to the longest timer. The
// app stays hidden, so no half-minute beat mixes in.
it.each([
  [1000, 1250],
  [-1000, 0],
  [30 * DAY, 2_147_000_000],
])('draws once more for a moment %s ms ahead', (until, at) => {
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  const times = ticks(until);
  pass(at);
  pass(5000);
  expect(times).toEqual([0, at]);
});

it('does nothing while it is off', () => {
  const times = ticks(1000, false);
  pass(DAY);
  expect(times).toEqual([0]);
});
