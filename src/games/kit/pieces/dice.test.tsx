import { type ReactNode, act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DiceStage } from './DiceStage';
import { Die3D } from './Die3D';

let release = () => {};

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers({ now: 0, toFake: ['setTimeout', 'clearTimeout', 'Date'] });
});
afterEach(() => {
  act(release);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

function stage() {
  const frame = document.body.appendChild(document.createElement('div'));
  const root = createRoot(frame);
  release = () => {
    root.unmount();
    frame.remove();
  };
  return {
    draw: (what: ReactNode) => act(async () => root.render(<ThemeProvider>{what}</ThemeProvider>)),
    /** How many dice are in the air. */
    thrown: () => frame.querySelectorAll('img[src*="die-throw"]').length,
  };
}

const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));

it('tells a throw as landed once its time is over, and only the last of two', async () => {
  const { draw, thrown } = stage();
  const landed = vi.fn<() => void>();
  await draw(<Die3D rollIn value={5} rollKey="first" onLanded={landed} />);
  pass(1000);
  await draw(<Die3D rollIn value={2} rollKey="second" onLanded={landed} />);
  pass(2300);
  expect([thrown(), landed.mock.calls.length]).toEqual([1, 0]);
  pass(200); // the pictures, whose clock is the real one, are far from their end
  expect([thrown(), landed.mock.calls.length]).toEqual([0, 1]);
});

it('throws two dice for a new roll, and none when a roll fails', async () => {
  const { draw, thrown } = stage();
  const old = { faces: [6, 2], rollKey: 'old', landed: true, caption: '' } as const;
  await draw(<DiceStage {...old} />);
  await draw(<DiceStage {...old} rolling />);
  await draw(<DiceStage {...old} />);
  expect(thrown()).toBe(0);
  await draw(<DiceStage {...old} rolling />);
  await draw(<DiceStage {...old} faces={[3, 3]} rollKey="new" landed={false} />);
  expect(thrown()).toBe(2);
});
