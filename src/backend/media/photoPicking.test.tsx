/*
 * Puts real JPEG files through picking, cleaning and cutting, and reads the results back. The
 * picker is replaced, since no user is there to choose, but the image work is done for real:
 * spying on `images.edit` merely records its calls. The photos carry a place on purpose, so that a
 * cleaned file can be shown to have lost it.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { assertPhotoSendable } from '@/backend/models/momentLimits';
import { files } from '@/platform/files/files';
import { images } from '@/platform/pictures/images';
import { picker } from '@/platform/pictures/picker';
import { cleanMomentPhoto, cropMomentPhoto, pickFromLibrary, takePhoto } from './photoPicking';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {})); // reports
afterEach(() => vi.restoreAllMocks());

/** A JPEG of that size as a camera writes it, with the place where it was taken. */
async function photo(width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  canvas.getContext('2d')?.fillRect(0, 0, width, height);
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
  const plain = new Uint8Array((await blob?.arrayBuffer()) ?? []);
  const gps = [0, 1, 0x88, 0x25, 0, 4, 0, 0, 0, 1, 0, 0, 0, 26, 0, 0, 0, 0]; // one entry, that leads to a place
  const exif = [...'Exif\0\0MM\0*\0\0\0\b'].map((letter) => letter.charCodeAt(0)).concat(gps);
  const uri = `${files.cache}photo-${width}-${height}.jpg`;
  // The length of a JPEG segment counts its own two bytes, hence the `+ 2`. The canvas's start
  // marker is cut off below, because this one takes its place.
  const start = [0xff, 0xd8, 0xff, 0xe1, 0, exif.length + 2];
  await files.write(uri, new Uint8Array([...start, ...exif, ...plain.subarray(2)]));
  return { uri, width, height };
}

// The longer side comes down to 1600 and the other follows: 1500 × 1600 / 2000 = 1200. A tall
// photo is measured by its height. The last one is small enough to keep its size, but is written
// anew all the same.
it.each([
  [2000, 1500, 1600, 1200],
  [1500, 2000, 1200, 1600],
  [1700, 1700, 1600, 1600],
  [1600, 1200, 1600, 1200],
])('writes a photo of %s by %s anew as %s by %s, without its place', async (width, height, ...size) => {
  const { uri } = await photo(width, height);
  const original = await files.readBytes(uri);
  // Shows first that the original is refused, without which the check at the end would prove
  // nothing.
  expect(() => assertPhotoSendable(original)).toThrow('location');
  const clean = await cleanMomentPhoto(uri, width, height);
  expect([clean.width, clean.height]).toEqual(size);
  expect(clean.uri).not.toBe(uri);
  assertPhotoSendable(await files.readBytes(clean.uri));
});

// Fractions are held between 0 and 1, then the piece is held inside the photo. In the second case
// x is 0.75 × 40 = 30, and of the 20 pixels asked for 10 are left. A width of 0 still gives one
// pixel, and a start at the far edge moves back to pixel 39.
it.each([
  [
    { x: 0.25, y: 0, width: 0.5, height: 1 },
    { x: 10, y: 0, width: 20, height: 20 },
  ],
  [
    { x: 0.75, y: 0.5, width: 0.5, height: 2 },
    { x: 30, y: 10, width: 10, height: 10 },
  ],
  [
    { x: -1, y: 0, width: 0, height: 0 },
    { x: 0, y: 0, width: 1, height: 1 },
  ],
  [
    { x: 1, y: 1, width: 1, height: 1 },
    { x: 39, y: 19, width: 1, height: 1 },
  ],
])('cuts %o out of a photo of 40 by 20', async (part, crop) => {
  const edit = vi.spyOn(images, 'edit');
  const cut = await cropMomentPhoto(await photo(40, 20), part);
  expect(edit.mock.calls[0]?.[1]).toEqual([{ crop: { ...crop, of: 40 } }]);
  expect(cut).toMatchObject({ width: crop.width, height: crop.height });
});

it('answers what the user picked, or why there is nothing', async () => {
  const library = vi.spyOn(picker, 'fromLibrary');
  // Makes a new file for each call, because the picked one is dropped as soon as it has been
  // renewed.
  library.mockImplementation(async () => ({
    status: 'picked',
    items: [{ kind: 'photo', ...(await photo(2000, 1000)) }],
  }));
  expect(await pickFromLibrary()).toEqual({ uri: expect.any(String), width: 1600, height: 800 });
  // A cut photo comes back without a size, unlike a whole one.
  expect(await pickFromLibrary('wide')).toEqual({ uri: expect.any(String) });
  expect(library).toHaveBeenLastCalledWith({ kinds: ['photo'], crop: [16, 9] });
  expect(await files.size(`${files.cache}photo-2000-1000.jpg`)).toBeNull(); // the picker's own copy

  library.mockResolvedValueOnce({ status: 'picked', items: [{ kind: 'photo', ...(await photo(3000, 3000)) }] });
  const face = await pickFromLibrary('square');
  // A square photo is brought down to 1080 instead of 1600. Its answer names no size, so the file
  // itself is measured.
  expect(await images.size('uri' in face ? face.uri : '')).toEqual({ width: 1080, height: 1080 });

  // This file does not exist. The error is reported and the user's pick ends as if cancelled, so
  // callers need no catch.
  library.mockResolvedValue({ status: 'picked', items: [{ kind: 'photo', uri: `${files.cache}gone.jpg` }] });
  expect(await pickFromLibrary('square')).toEqual({ cancelled: true });
  library.mockResolvedValue({ status: 'denied' });
  expect(await pickFromLibrary()).toEqual({ denied: true });
  vi.spyOn(picker, 'fromCamera').mockResolvedValue({ status: 'cancelled' });
  expect(await takePhoto()).toEqual({ cancelled: true });
});
