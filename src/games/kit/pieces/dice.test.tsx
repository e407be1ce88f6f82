/*
 * Draws the dice into a page and moves a fake clock on to check when throws start, when they land
 * and when the sum appears. Sheets of throw pictures in the page count the dice in the air, since
 * a die has one only during its throw. The last test reads the pixels of a sheet instead.
 */
import { type ReactNode, act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DiceStage } from './DiceStage';
import { Die3D } from './Die3D';
import { DIE_THROW_COLS, DIE_THROW_FRAMES, DIE_THROW_ROWS } from './dieFrames';
import { DIE_THROW } from './diePictures';

/**
 * Set by `stage`, so that `afterEach` can take down whatever the test drew.
 */
let release = () => {};

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  // Landing depends on `setTimeout` and `Date`, so both must move together. Animation frames stay
  // real.
  vi.useFakeTimers({ now: 0, toFake: ['setTimeout', 'clearTimeout', 'Date'] });
});
afterEach(() => {
  // Unmounts while the timers are still fake, so that a die clears its timer on the clock that
  // made it.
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
    // Waits for the effects too, since a throw starts in one and then draws again.
    draw: (what: ReactNode) => act(async () => root.render(<ThemeProvider>{what}</ThemeProvider>)),
    frame,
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
  // The clock is at 3300. The first throw would have ended at 2400, but the second took its place
  // at 1000 and ends at 3400.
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
  // `rolling` ends with the old name still there, which means that no roll came.
  await draw(<DiceStage {...old} />);
  expect(thrown()).toBe(0);
  await draw(<DiceStage {...old} rolling />);
  await draw(<DiceStage {...old} faces={[3, 3]} rollKey="new" landed={false} />);
  expect(thrown()).toBe(2);
});

it('says what two dice make only once they lie, not even for a moment before the throw', async () => {
  const { draw, frame } = stage();
  await draw(<DiceStage faces={[6, 2]} rollKey="old" landed caption="" />);
  const drawn: (string | null)[] = [];
  // Keeps every node that was added, so a sum that shows only briefly is caught too.
  const watch = new MutationObserver((changes) =>
    drawn.push(...changes.flatMap(({ addedNodes }) => [...addedNodes].map(({ textContent }) => textContent))),
  );
  watch.observe(frame, { childList: true, subtree: true });
  const saysSum = () => drawn.some((text) => text?.startsWith('7'));
  await draw(<DiceStage faces={[3, 4]} rollKey="new" landed={false} caption="" />);
  expect(saysSum()).toBe(false);
  // The second die starts after 140 ms and flies for 2400, so both lie by 2540.
  await act(async () => vi.advanceTimersByTime(2600));
  expect(saysSum()).toBe(true);
});

it('shows a die whole as long as it flies, and cuts none off at the edge of its window', async () => {
  const picture = new Image();
  picture.src = String(DIE_THROW[2]);
  await picture.decode();
  const side = 40; // of a frame, which is enough to tell
  const canvas = new OffscreenCanvas(side * DIE_THROW_COLS, side * DIE_THROW_ROWS);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  context?.drawImage(picture, 0, 0, canvas.width, canvas.height);
  /** How much of a frame the die covers. Its shadow is never as dense. */
  const covered = Array.from({ length: DIE_THROW_FRAMES }, (_, frame) => {
    // With 9 columns, frame 10 is the second in the second row and starts at x 40, y 40.
    const [x, y] = [(frame % DIE_THROW_COLS) * side, Math.floor(frame / DIE_THROW_COLS) * side];
    const bytes = context?.getImageData(x, y, side, side).data ?? [];
    // Each pixel has four bytes, and the fourth is its opacity.
    return bytes.filter((value, at) => at % 4 === 3 && value > 200).length;
  });
  const afterHand = covered.slice(6); // it comes out of nothing there
  // The last frame is the measure. Without a context all counts are 0, and 0 is not above 0, so
  // the test still fails.
  expect(Math.min(...afterHand)).toBeGreaterThan(0.8 * (covered.at(-1) ?? Infinity));
});
