/*
 * Checks the limits on a moment's length, size and place, on both sides of each edge. The videos
 * are built byte by byte with the helpers of mp4.fake, so length and size can be set exactly.
 */
import { expect, it } from 'vitest';
import { assertPhotoSendable, assertVideoSendable, FILE_MAX_BYTES, MomentRefused } from './momentLimits';
import { box, FTYP, joined, track, uint32, video } from './mp4.fake';

const UNREADABLE = "We couldn't check this video, so we didn't send it.";
/**
 * A time scale of 1,000,000 units a second makes the last number microseconds.
 */
const lasting = (microseconds: number) =>
  joined(FTYP, box('moov', box('mvhd', uint32(0, 0, 0, 1_000_000, microseconds)), track('vide')));
/**
 * The 8 bytes taken off are the header of the filling box, so the file has exactly the size asked
 * for.
 */
const filledTo = (size: number) => joined(video(), box('free', new Uint8Array(size - video().length - 8)));

it.each<[string, Uint8Array, number]>([
  ['30.5 s', lasting(30_500_000), 30_500],
  ['1.4 ms', lasting(1_400), 1],
  ['20 MiB', filledTo(FILE_MAX_BYTES), 5_000],
])('takes a moment of %s and answers its length', (_, file, ms) => {
  expect(assertVideoSendable(file)).toBe(ms);
});

it.each<[string, Uint8Array, string]>([
  ['over 30.5 s', lasting(30_501_000), 'That video is over 30 seconds. Choose a shorter one.'],
  ['0.6 ms', lasting(600), UNREADABLE],
  ['over 20 MiB', filledTo(FILE_MAX_BYTES + 1), 'That file is too big to send. Nothing was sent.'],
  ['a known place', video('loci'), "This video still has a location in it, so we didn't send it."],
  ['no video', joined('a text'), UNREADABLE],
])('refuses a moment of %s', (_, file, sentence) => {
  // 0.6 ms would round to 1, but the check for less than 1 comes before the rounding.
  expect(() => assertVideoSendable(file)).toThrow(new MomentRefused(sentence));
});

it('refuses a photo that it cannot read with an error of its own kind', () => {
  // Three zero bytes lack the opening 0xff 0xd8 of a JPEG.
  expect(() => assertPhotoSendable(new Uint8Array(3))).toThrow(MomentRefused);
});
