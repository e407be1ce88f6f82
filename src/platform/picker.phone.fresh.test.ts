/*
 * Runs the picker against a pretend phone, to see what `interrupted` gives back after the app was
 * ended behind the camera. The mocks look at `phone` when they are called, so a change to it
 * between two calls counts in the next.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { picker } from './picker.ts';

/**
 * `vi.mock` factories run before the imports, so what they share has to be hoisted as well.
 */
const phone = vi.hoisted(() => ({
  pending: null as object | null,
  files: [] as { uri: string; modificationTime: number; size: number }[],
}));
vi.mock('./device', () => ({ device: {} }));
vi.mock('expo-image-picker', () => ({ getPendingResultAsync: async () => phone.pending }));
vi.mock('expo-file-system', () => {
  class Directory {
    exists = true;
    list = () => phone.files;
  }
  return { Directory, Paths: { cache: 'file:///cache' } };
});

beforeEach(() => {
  phone.files = [
    { uri: 'file:///old.jpg', modificationTime: 90, size: 5 },
    { uri: 'file:///photo.jpg', modificationTime: 120, size: 5 },
    { uri: 'file:///clip.mp4', modificationTime: 130, size: 5 },
    { uri: 'file:///given-up.jpg', modificationTime: 140, size: 0 },
  ];
});

it('finds what the camera wrote when the phone ended the app behind it, though the library knows nothing', async () => {
  expect(await picker.interrupted()).toEqual([]);
  // Both photo.jpg at 120 and clip.mp4 at 130 are later than 100, and the later one is expected.
  // given-up.jpg is later still, but holds 0 bytes.
  expect(await picker.interrupted(100)).toEqual([{ kind: 'video', uri: 'file:///clip.mp4' }]);
  expect(await picker.interrupted(135)).toEqual([]);
  // Once the library has a result of its own, that one is expected, not the clip.
  phone.pending = { assets: [{ type: 'image', uri: 'file:///told.jpg', width: 2, height: 1 }] };
  expect(await picker.interrupted(100)).toMatchObject([{ kind: 'photo', uri: 'file:///told.jpg' }]);
});
