/*
 * Checks what pushDrawing takes from the phone's native side and what it sends there, with a fake
 * call window in its place. Both tests install the fake and remove it at the end, so that it
 * doesn't reach the next one.
 */
import { expect, it, vi } from 'vitest';
import { fakeCallWindow } from '@/platform/sound/callWindow.fake';
import { notifications } from '@/platform/background/notifications';
import { clearDrawn, drawnFailed, drawsHere } from './pushDrawing';

it('trusts the native side only with a version that the backend takes', () => {
  expect(drawsHere()).toBe(0);
  const native = fakeCallWindow();
  const remove = native.install();
  // Only whole numbers from 0 to 16 count: 16 passes, while 17, -1, 2.5, the text '2' and null all
  // read as 0.
  const versions = [0, 16, 17, -1, 2.5, '2', null];
  const read = versions.map((version) => {
    native.answers.pushDrawing = () => version;
    return drawsHere();
  });
  expect(read).toEqual([0, 16, 0, 0, 0, 0, 0]);
  vi.spyOn(console, 'error').mockReturnValueOnce();
  native.answers.pushDrawing = () => {
    throw new Error('gone');
  };
  expect(drawsHere()).toBe(0);
  delete native.answers.pushDrawing;
  expect(drawsHere()).toBe(0);
  remove();
});

it('touches only notifications that the phone has drawn', async () => {
  const native = fakeCallWindow();
  const remove = native.install();
  const dismiss = vi.spyOn(notifications, 'dismiss');
  const tag = 'checkin-0b8a8f4e-6b1f-4f7e-9c2d-1a2b3c4d5e6f';
  for (const name of ['', 'checkin-1', tag]) {
    await clearDrawn(name);
    await drawnFailed(name, 'Try again.');
  }
  // The first two names fail the tag pattern, so only the full tag reaches the phone and dismiss.
  expect(native.calls.map(({ args }) => args)).toEqual([
    ['push-clear', { tag }],
    ['push-failed', { tag, line: 'Try again.' }],
  ]);
  expect(dismiss.mock.calls).toEqual([[tag]]);
  dismiss.mockRestore();
  remove();
});
