/*
 * Checks that a crop counted in the pixels of the full photo lands at the same place when the
 * phone reads the photo smaller. The mocked loader keeps to the limits it is given, and the mocked
 * manipulator notes each crop in `drawn`.
 */
import { expect, it, vi } from 'vitest';
import { images } from './images.ts';

/** A phone that takes photos of 12,000 by 9,000 pixels, and what it draws of them. */
const drawn = vi.hoisted(() => [] as unknown[]);

vi.mock('expo-image', () => ({
  Image: {
    async loadAsync(_uri: string, { maxWidth = Infinity, maxHeight = Infinity }) {
      // With limits of 4,096 the width decides: 4,096 / 12,000 is about 0.341, which makes 4,096
      // by 3,072.
      const scale = Math.min(1, maxWidth / 12_000, maxHeight / 9_000);
      return { width: 12_000 * scale, height: 9_000 * scale, release() {} };
    },
  },
}));
vi.mock('expo-image-manipulator', () => ({
  SaveFormat: {},
  ImageManipulator: {
    manipulate: (picture: { width: number; height: number }) => ({
      crop: (part: object) => drawn.push(part),
      // The size is handed on uncut, so only `drawn` tells of the crop.
      renderAsync: async () => ({ ...picture, saveAsync: async () => ({ uri: 'cut', ...picture }), release() {} }),
      release() {},
    }),
  },
}));

it('reads a photo of 108 megapixels smaller than it is, and cuts it at the same place', async () => {
  expect(await images.size('photo.jpg')).toEqual({ width: 4_096, height: 3_072 });
  // The right half: 6,000 of 12,000 becomes 2,048 of 4,096.
  const right = { x: 6_000, y: 0, width: 6_000, height: 9_000, of: 12_000 };
  await images.edit('photo.jpg', [{ crop: right }], { type: 'jpeg', quality: 0.8 });
  expect(drawn).toEqual([{ originX: 2_048, originY: 0, width: 2_048, height: 3_072 }]);
});
