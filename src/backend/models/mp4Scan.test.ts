/*
 * Checks that the scan passes a video just when it can be read to its end and shows no place, and
 * that it says why otherwise. Each file is a sound one with a single thing added, cut off or
 * changed, so the expected reason can come from that alone. Refusals for a place tell what was
 * found and where; the unreadable ones carry a detail that is compared word for word.
 */
import { describe, expect, it } from 'vitest';
import { box, FTYP, joined, lengthInMs, longBox, track, uint32, video } from './mp4.fake';
import { scanMp4 } from './mp4Scan';

const good = { ok: true, durationMs: 5_000 };
const unreadable = (detail: string) => ({ ok: false, why: 'unreadable', detail });
const movie = (...parts: Uint8Array[]) => joined(FTYP, box('moov', ...parts));

it('passes a video that holds no place, also as a part of a longer buffer', () => {
  expect(scanMp4(video())).toEqual(good);
  const within = joined('before', video(), 'after');
  // Cuts off the 6 bytes of 'before' and the 5 of 'after'. The view now starts inside its buffer,
  // so reading from the buffer's own start would fail.
  expect(scanMp4(within.subarray(6, within.length - 5))).toEqual(good);
  expect(scanMp4(joined(video()).buffer)).toEqual(good);
});

it.each<[string, Uint8Array, string]>([
  ['a place among the user data', video(box('udta', box('©xyz', '+51.5-0.1/'))), '©xyz'],
  ['a key of a list', video(box('meta', 'com.apple.quicktime.location.ISO6709')), 'location'],
  ['a track named so', video(track('vide', 'a location')), 'location'],
  ['XMP beside the movie', joined(box('uuid', 'exif:GPSLatitude="51"'), video()), 'GPSLatitude'],
  ['a box with a long size', joined(longBox('free', 'GPSCoordinates'), video()), 'GPSCoordinates'],
  ['subtitles', video(track('text')), 'track:text'],
  ['timed metadata', video(track('meta')), 'track:meta'],
])('refuses %s, however the file is cut', (_, file, atom) => {
  expect(scanMp4(file)).toMatchObject({ ok: false, why: 'location', atom });
  // A file cut before the place no longer shows it, so each shorter length must be refused too,
  // for whichever reason.
  for (let length = 0; length < file.length; length++) {
    expect(scanMp4(file.subarray(0, length)).ok, `${length} bytes`).toBe(false);
  }
});

it('tells where the place stands, or the movie whose track is the reason', () => {
  const before = joined(FTYP, box('free'));
  const movieBox = box('moov', lengthInMs(5_000), track('vide'), track('text'));
  // The 11 are the 8 bytes of the box header and the 3 of 'at ', so the offset points to the word
  // itself and not to its box.
  expect(scanMp4(joined(before, box('udta', 'at loci'), movieBox))).toMatchObject({ offset: before.length + 11 });
  // A track is no single word to point to, so the offset is the start of the whole movie box.
  expect(scanMp4(joined(before, movieBox))).toMatchObject({ offset: before.length });
});

it('does not look into picture and sound', () => {
  // The long form of the box also shows that its 64-bit size is used to step over the content.
  const file = joined(FTYP, longBox('mdat', 'location'), box('moov', lengthInMs(5_000), track('vide')));
  expect(scanMp4(file)).toEqual(good);
});

describe('what it cannot judge', () => {
  // The size is 2 ** 53 + 16, more than a number can hold exactly and far more than the file has.
  const hugeBox = joined(uint32(1), 'mdat', uint32(2 ** 21, 16));
  it.each<[string, Uint8Array]>([
    ['the boxes do not fit the file', new Uint8Array()],
    ['the boxes do not fit the file', joined(FTYP, hugeBox)],
    ['the boxes do not fit the file', joined(FTYP, uint32(7), 'free')],
    ['no ftyp', box('moov', lengthInMs(1), track('vide'))],
    ['not exactly one moov', FTYP],
    ['not exactly one moov', joined(video(), box('moov'))],
    ['a track has no handler', movie(lengthInMs(1), track('vide'), box('trak', box('mdia')))],
    ['a track has no handler', movie(lengthInMs(1), track('vide'), uint32(9_999))],
    ['no video track', movie(lengthInMs(1), track('soun'))],
    ['no movie length', movie(track('vide'))],
    ['no movie length', movie(box('mvhd', uint32(0, 0, 0, 0, 5)), track('vide'))],
    ['no movie length', movie(box('mvhd', uint32(2 << 24, 0, 0, 1000, 5, 0, 0, 0)), track('vide'))],
  ])('%s', (detail, file) => {
    expect(scanMp4(file)).toEqual(unreadable(detail));
  });
});

it('reads a length in 64 bits, and a last box that leaves its size open', () => {
  // Version 1 has 64-bit times, so the length is the last two numbers: 2 * 2 ** 32 units at
  // 1,000,000 a second, about 8,590 seconds.
  const header = box('mvhd', uint32(1 << 24, 0, 0, 0, 0, 1_000_000, 2, 0));
  expect(scanMp4(movie(header, track('vide')))).toEqual({ ok: true, durationMs: (2 ** 33 / 1_000_000) * 1000 });
  // A size of 0 means that the box reaches to the end of the file.
  expect(scanMp4(joined(video(), uint32(0), 'mdat', 'to the end'))).toEqual(good);
});

it('never throws, whichever byte is wrong', () => {
  const file = video(box('udta', box('loci', 'here')));
  for (let at = 0; at < file.length; at++) {
    // In a small size field, 0 and 1 as the last byte mean an open or a 64-bit size, and 0x7f and
    // 0xff as the first make it huge.
    for (const wrong of [0, 1, 0x7f, 0xff]) {
      // A copy for each try, so that one wrong byte is tested at a time.
      const broken = file.slice();
      broken[at] = wrong;
      expect(() => scanMp4(broken)).not.toThrow();
    }
  }
});
