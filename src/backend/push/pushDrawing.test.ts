import { expect, it, vi } from 'vitest';
import { fakeCallWindow } from '@/platform/callWindow.fake';
import { drawsHere } from './pushDrawing';

it('trusts the native side only with a version that the backend takes', () => {
  expect(drawsHere()).toBe(0);
  const native = fakeCallWindow();
  const remove = native.install();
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
