/*
 * Builds tiny JPEG files byte by byte and checks the verdicts of `scanJpeg` and `hasGpsTag` on
 * them. `exif` makes a block of tag directories, `app1` wraps it in a segment, and `jpeg` puts the
 * start before the segments and a stub of picture data after them. The cases cover files without a
 * place, files with one, damaged files and files cut short, where doubt must never pass as
 * "clean".
 */
import { expect, it } from 'vitest';
import { hasGpsTag, scanJpeg } from './jpegScan';
import { joined } from './mp4.fake';

const GPS = 0x8825;
const ORIENTATION = 0x0112;

type Order = 'II' | 'MM';

/** An Exif block whose directories hold the given tags, one after the other. The last leads on to `after`. */
function exif(directories: number[][], { order = 'MM' as Order, after = 0 } = {}): Uint8Array {
  const isLittle = order === 'II';
  // Eight bytes of header, then for each directory a count of 2, 12 for each tag and 4 for the
  // link to the next. Two directories of one tag each take 8 + 18 + 18 = 44 bytes.
  const view = new DataView(new ArrayBuffer(8 + directories.reduce((size, tags) => size + 6 + tags.length * 12, 0)));
  view.setUint16(2, 42, isLittle);
  view.setUint32(4, 8, isLittle);
  let at = 8;
  directories.forEach((tags, i) => {
    view.setUint16(at, tags.length, isLittle);
    // Only the tag's number is written; the other ten bytes of an entry stay zero.
    tags.forEach((tag, entry) => view.setUint16(at + 2 + entry * 12, tag, isLittle));
    const next = at + 6 + tags.length * 12;
    // The link fills the last four bytes of its directory. With one tag, the directory at 8 ends
    // at 26, so the link sits at 22 and holds 26. Offsets count from the byte order letters, not
    // from the "Exif" in front of them.
    view.setUint32(next - 4, i + 1 < directories.length ? next : after, isLittle);
    at = next;
  });
  const block = new Uint8Array(view.buffer);
  block.set([...order].map((letter) => letter.charCodeAt(0)));
  return joined('Exif\0\0', block);
}

/**
 * The length is stored high byte first and counts its own two bytes but not the marker: 4 bytes of
 * content give 6.
 */
const segment = (marker: number, content: Uint8Array) =>
  joined(Uint8Array.of(0xff, marker, (content.length + 2) >> 8, (content.length + 2) & 0xff), content);
const START = Uint8Array.of(0xff, 0xd8);
const PICTURE = Uint8Array.of(0xff, 0xda, 0, 2, 1, 2, 3, 0xff, 0xd9);
const jpeg = (...parts: Uint8Array[]) => joined(START, ...parts, PICTURE);
const app1 = (block: Uint8Array) => segment(0xe1, block);

it.each<[string, Uint8Array]>([
  ['no Exif block', jpeg(segment(0xe0, joined('JFIF')))],
  ['a harmless Exif block', jpeg(app1(exif([[ORIENTATION], [ORIENTATION]])))],
  ['bytes that fill up, and marks without a length', jpeg(Uint8Array.of(0xff, 0xff, 0xd8, 0xff, 0x01))],
])('passes a picture with %s', (_, file) => {
  expect(scanJpeg(file)).toBe('clean');
});

it.each<[string, Uint8Array]>([
  ['in the first directory', jpeg(app1(exif([[ORIENTATION, GPS]], { order: 'II' })))],
  ["in the thumbnail's directory", jpeg(app1(exif([[ORIENTATION], [ORIENTATION, GPS]])))],
  ['in a second Exif block', jpeg(app1(exif([[ORIENTATION]])), app1(exif([[GPS]])))],
  ['behind a mark without a length', jpeg(Uint8Array.of(0xff, 0x01), app1(exif([[GPS]])))],
])('finds a place %s, however the file is cut', (_, file) => {
  expect(scanJpeg(file)).toBe('location');
  // Tries every shorter cut. Some already show the place and others can't be judged, so either
  // answer will do, but none may count as free of one.
  for (let length = 0; length < file.length; length++) {
    expect(scanJpeg(file.subarray(0, length)), `${length} bytes`).not.toBe('clean');
  }
});

// An `after` of 8 links the last directory back to the first, which would go round forever if
// links were followed blindly.
it.each<[string, Uint8Array]>([
  ['no JPEG', joined('GIF89a, a picture')],
  ['an end before the picture', joined(START, Uint8Array.of(0xff, 0xd9, 0, 0))],
  ['a segment shorter than its own length', jpeg(Uint8Array.of(0xff, 0xe0, 0, 1))],
  ['directories that lead back to the first', jpeg(app1(exif([[ORIENTATION], [ORIENTATION]], { after: 8 })))],
  ['a directory outside its block', jpeg(app1(exif([[ORIENTATION]], { after: 4_000_000_000 })))],
  ['an unknown byte order', jpeg(app1(joined('Exif\0\0XX', new Uint8Array(20))))],
])('cannot judge %s', (_, file) => {
  expect(scanJpeg(file)).toBe('unreadable');
});

it('walks an Exif block inside any file, up to where the data ends', () => {
  const block = exif([[ORIENTATION], [GPS]]);
  const file = joined('a document', block);
  // The block starts at 10, right behind the ten letters of "a document".
  expect(hasGpsTag(file, 10, file.length)).toBe(true);
  expect(hasGpsTag(file, 10, file.length + 100)).toBe(true);
  // One byte less cuts into the link of the last directory, so the answer is null, not false.
  expect(hasGpsTag(file, 10, file.length - 1)).toBeNull();
  expect(hasGpsTag(exif([[ORIENTATION]]), 0, block.length)).toBe(false);
});

it('never throws, whichever byte is wrong', () => {
  const file = jpeg(app1(exif([[ORIENTATION], [GPS]])));
  for (let at = 0; at < file.length; at++) {
    for (const wrong of [0, 1, 0x7f, 0xff]) {
      // A fresh copy for each try, so that only one byte is wrong at a time.
      const broken = file.slice();
      broken[at] = wrong;
      expect(() => scanJpeg(broken)).not.toThrow();
    }
  }
});
