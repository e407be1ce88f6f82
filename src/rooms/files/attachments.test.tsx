/*
 * Runs `prepareChatVideo` with a made-up compressor and looks at its refusals, its passes and what
 * it leaves in the cache. The copy's bytes decide how the length check ends, while a mocked
 * `files.size` decides how many passes are made.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ATTACH_REFUSED, FIRST_VIDEO_PASS } from '@/backend/models/attachments';
import { box, FTYP, joined, lengthInMs, track, video } from '@/backend/models/mp4.fake';
import { files } from '@/platform/files/files';
import { videoFiles } from '@/platform/pictures/videoFiles';
import { prepareChatVideo } from './attachments';

const picked = `${files.cache}picked.mov`;
const MIB = 1_048_576;

/** Lets the phone compress every video to this one. */
function compressTo(copy: Uint8Array) {
  let made = 0;
  return vi.spyOn(videoFiles, 'compress').mockImplementation(async (_, __, onProgress) => {
    onProgress?.(0.5);
    // Each pass gets an address of its own, so a copy that was not dropped shows up in the cache
    // listing.
    const uri = `${files.cache}copy-${++made}.mp4`;
    await files.write(uri, copy);
    return uri;
  });
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  // The tests compare the whole listing of the cache, so leftovers of an earlier test would fail
  // them.
  await files.remove(files.cache);
  await files.write(picked, 'x');
});
afterEach(() => vi.restoreAllMocks());

const ofLength = (ms: number) => joined(FTYP, box('moov', lengthInMs(ms), track('vide')));

it.each([
  ['holds a place', video(box('udta', box('©xyz', '+52.5'))), 'videoLocation'],
  ['can’t be read', new Uint8Array(100), 'videoUnreadable'],
  ['is empty', new Uint8Array(), 'empty'],
  ['is too long', ofLength(421_001), 'videoTooLong'],
  ['has no picture, though its length is fine', ofLength(421_000), 'videoUnmade'],
] as const)('refuses a copy that %s, and leaves only the picked video', async (_, copy, why) => {
  compressTo(copy);
  await expect(prepareChatVideo(picked)).rejects.toThrow(ATTACH_REFUSED[why]);
  expect(await files.list(files.cache)).toEqual([picked]);
});

it('compresses further until the copy fits, four times at most', async () => {
  const compress = compressTo(ofLength(5_000));
  // No pass ever seems to help, so only the limit on passes ends the loop.
  const size = vi.spyOn(files, 'size').mockResolvedValue(60 * MIB);
  const fractions: number[] = [];
  const prepare = () => prepareChatVideo(picked, (fraction) => fractions.push(Math.round(fraction * 100)));
  await expect(prepare()).rejects.toThrow(ATTACH_REFUSED.tooLarge);
  const rates = compress.mock.calls.map(([, { bitRate }]) => bitRate);
  expect(rates).toHaveLength(4);
  expect(rates[0]).toBe(FIRST_VIDEO_PASS.bitRate);
  expect(rates).toEqual(rates.toSorted((a, b) => b - a));
  // Each pass tells 0.5 once: 0.6 × 0.5 gives 30, then 0.6 + 0.4 × 0.5 / 3 gives 67, and so on to
  // 93. The 100 comes before the copy is checked, so a refused video tells it too.
  expect(fractions).toEqual([30, 67, 80, 93, 100]);
  expect(await files.list(files.cache)).toEqual([picked]);

  compress.mockClear();
  // The second size is read for the second pass and again by the check, and 40 MiB satisfies both.
  size.mockResolvedValueOnce(60 * MIB).mockResolvedValue(40 * MIB);
  await expect(prepare()).rejects.toThrow(ATTACH_REFUSED.videoUnmade); // it has no picture
  expect(compress).toHaveBeenCalledTimes(2);
});
