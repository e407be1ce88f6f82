/*
 * Draws a small view with `useLightTime` on fake timers, under a light clock that runs ahead of
 * the phone's, and checks that the view changes by itself when the pause ends.
 */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { LightContext, type LightContextValue } from '../LightContext';
import { useLightTime } from './useLightTime';

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers({ now: 0, toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
});
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

it('shows the end of a pause without a touch, on a phone whose clock is five minutes slow', () => {
  const ahead = 300_000;
  // The phone starts at 0 and the light clock at 300,000, so the pause lasts 10,000 ms on both.
  const until = ahead + 10_000;
  const light = { now: () => new Date(Date.now() + ahead), darkUntil: new Date(until) } as LightContextValue;
  function View() {
    return useLightTime(until) < until ? 'Paused' : 'Sharing';
  }
  const frame = document.createElement('div');
  const root = createRoot(frame);
  act(() =>
    root.render(
      <LightContext value={light}>
        <View />
      </LightContext>,
    ),
  );
  act(() => vi.advanceTimersByTime(9_900));
  expect(frame.textContent).toBe('Paused');
  // In all 10,300 ms have passed, so the light clock is 300 ms beyond `until`.
  act(() => vi.advanceTimersByTime(400));
  expect(frame.textContent).toBe('Sharing');
  act(() => root.unmount());
});
