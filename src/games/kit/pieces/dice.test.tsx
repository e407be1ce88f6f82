import { type ReactNode, act } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { DiceStage } from './DiceStage';
import { Die3D } from './Die3D';
import { DIE_THROW_COLS, DIE_THROW_FRAMES, DIE_THROW_ROWS } from './dieFrames';
import { DIE_THROW } from './diePictures';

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

it('says what two dice make only once they lie, not even for a moment before the throw', async () => {
  const { draw, frame } = stage();
  await draw(<DiceStage faces={[6, 2]} rollKey="old" landed caption="" />);
  const drawn: (string | null)[] = [];
  const watch = new MutationObserver((changes) =>
    drawn.push(...changes.flatMap(({ addedNodes }) => [...addedNodes].map(({ textContent }) => textContent))),
  );
  watch.observe(frame, { childList: true, subtree: true });
  const saysSum = () => drawn.some((text) => text?.startsWith('7'));
  await draw(<DiceStage faces={[3, 4]} rollKey="new" landed={false} caption="" />);
  expect(saysSum()).toBe(false);
  await act(async () => vi.advanceTimersByTime(2600));
  expect(saysSum()).toBe(true);
});

/** What stays free around a die, in pixels of its sheet. */
const EDGE = 8;

it('keeps a die that is thrown within its window, which would cut it', async () => {
  const picture = new Image();
  picture.src = String(DIE_THROW[2]);
  await picture.decode();
  const [width, height] = [picture.width / DIE_THROW_COLS, picture.height / DIE_THROW_ROWS];
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  context?.drawImage(picture, 0, 0);
  /** Its shadow is black, and may reach as far as it likes. */
  const hasDie = (x: number, y: number, w: number, h: number) => {
    const bytes = context?.getImageData(x, y, w, h).data ?? [];
    return bytes.some((value, at) => at % 4 === 0 && value > 120 && (bytes[at + 3] ?? 0) > 24);
  };
  const cut = Array.from({ length: DIE_THROW_FRAMES }, (_, frame) => frame).filter((frame) => {
    const [x, y] = [(frame % DIE_THROW_COLS) * width, Math.floor(frame / DIE_THROW_COLS) * height];
    return (
      hasDie(x, y, width, EDGE) ||
      hasDie(x, y + height - EDGE, width, EDGE) ||
      hasDie(x, y, EDGE, height) ||
      hasDie(x + width - EDGE, y, EDGE, height)
    );
  });
  expect(cut).toEqual([]);
});
