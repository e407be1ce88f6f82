/*
 * Mounts the ground in a real document and watches its canvas. Repainting may fill again and
 * again, but must not stroke the lines anew, and the user's setting must remove the canvas and
 * bring it back while the chat stays mounted.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { useTheme } from '@/design/theme/ThemeContext';
import { show } from '@/testing/stage';
import { DoodleGround } from './DoodleGround';

/**
 * Does nothing until a test has mounted something, so the clean-up also works after one that
 * failed earlier.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

it('draws its lines once, whatever their colour does', async () => {
  const stroke = vi.spyOn(CanvasRenderingContext2D.prototype, 'stroke');
  const fill = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillRect');
  release = show(<DoodleGround />);
  await expect.poll(() => fill.mock.calls.length).toBeGreaterThan(2);
  expect(stroke).toHaveBeenCalledOnce();
});

it('is gone when the user has turned it off', async () => {
  let turn = (_on: boolean) => {};
  function Chat() {
    // Taken out during rendering, as a hook can't be called from the test itself.
    turn = useTheme().setChatDoodles;
    return <DoodleGround />;
  }
  release = show(<Chat />);
  const canvas = () => document.querySelector('canvas');
  await expect.poll(canvas).toBeTruthy();
  turn(false);
  await expect.poll(canvas).toBeNull();
  turn(true);
  await expect.poll(canvas).toBeTruthy();
});
