/*
 * Runs the crop code against a fake native module and a map of files in memory. The mocks read
 * their state from `phone`, which is set up anew before each test; a test then swaps one answer of
 * the module or the bytes it writes. A failed crop is judged by its error, by what was reported
 * and by no file being left. The plan's limits and arithmetic are checked directly, without a
 * module.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { box, FTYP, joined, lengthInMs, track, video } from '@/backend/models/mp4.fake';
import { fakeVideoCrop } from '@/platform/pictures/videoCrop.fake';
import type { VideoCrop } from '@/platform/pictures/videoCrop.types';
import { cancelVideoCrop, cropVideo } from './videoCrop';
import { type CropOptions, planCrop } from './videoCropPlan';

/**
 * Hoisted because Vitest lifts the `vi.mock` factories above the imports, where an ordinary
 * constant would not exist yet. `findVideoCrop` reads `module` at each call, so a test can set it
 * to null midway.
 */
const phone = vi.hoisted(() => ({ module: null as VideoCrop | null, files: new Map<string, Uint8Array>() }));

vi.mock('@/platform/pictures/videoCrop', () => ({ findVideoCrop: () => phone.module }));
vi.mock('@/platform/files/files', () => ({
  files: {
    async readBytes(file: string) {
      const bytes = phone.files.get(file);
      if (!bytes) throw new Error(`no ${file}`);
      return bytes;
    },
    // Removing a missing file resolves too, so the cleanup after a failed read adds no
    // `videoCrop.drop` report.
    remove: async (file: string) => void phone.files.delete(file),
  },
}));

const rect = { x: 0, y: 0, width: 1, height: 1 };
const refusal = (code: string) => async () => {
  throw Object.assign(new Error(code), { code });
};

let crop: ReturnType<typeof fakeVideoCrop>;
/** What the developers are told of. */
let reports: string[];

/** Lets the module write such a file. */
function write(bytes: Uint8Array) {
  crop.answers.crop = async (_, { outWidth, outHeight }) => {
    phone.files.set('cut.mp4', bytes);
    return { uri: 'cut.mp4', width: outWidth, height: outHeight };
  };
}

beforeEach(() => {
  crop = fakeVideoCrop();
  phone.module = crop.module;
  phone.files.clear();
  reports = [];
  vi.spyOn(console, 'error').mockImplementation((said: string) => void reports.push(said));
});

it('answers the checked file and tells how far its own job is', async () => {
  const heard: number[] = [];
  write(video());
  // The answer set by `write` is taken out before it is replaced, so the new one can send progress
  // and then hand over to it.
  const { crop: cut } = crop.answers;
  crop.answers.crop = async (uri, plan) => {
    for (const fraction of [-0.2, 0.5, 1.3]) crop.send('onProgress', { jobId: plan.jobId, fraction });
    crop.send('onProgress', { jobId: 'an older one', fraction: 0.1 });
    return cut?.(uri, plan) ?? Promise.reject(new Error());
  };
  const made = await cropVideo('long.mp4', { rect, startMs: 1_000, endMs: 6_000, onProgress: (f) => heard.push(f) });
  expect(made).toEqual({ uri: 'cut.mp4', width: 720, height: 1_280, durationMs: 5_000 });
  // -0.2 and 1.3 are clamped to 0 and 1, the other job's 0.1 is dropped, and the last 1 comes from
  // `cropVideo` once the file has passed its check.
  expect(heard).toEqual([0, 0.5, 1, 1]);
  expect(phone.files.has('cut.mp4')).toBe(true);
});

it.each<[code: string, message: string, told: string[], set: () => void]>([
  ['unavailable', 'Cropping is not in this version of the app.', [], () => (phone.module = null)],
  ['failed', "We couldn't open that video.", ['probe'], () => (crop.answers.probe = refusal('ERR'))],
  ['failed', "We couldn't crop that video.", ['crop'], () => (crop.answers.crop = refusal('ERR'))],
  ['busy', "We couldn't crop that video.", [], () => (crop.answers.crop = refusal('ERR_VIDEO_CROP_BUSY'))],
  ['cancelled', 'The crop was stopped.', [], () => (crop.answers.crop = refusal('ERR_VIDEO_CROP_CANCELLED'))],
  ['unreadable', 'The cropped video is empty.', [], () => write(new Uint8Array())],
  ['unreadable', "We couldn't check the cropped video.", [], () => write(FTYP)],
  [
    'unreadable',
    'The cropped video has no length.',
    [],
    () => write(joined(FTYP, box('moov', lengthInMs(0), track('vide')))),
  ],
  ['unreadable', "We couldn't check the cropped video.", ['read'], () => {}],
  [
    'location',
    'The cropped video still has a location in it.',
    ['location'],
    () => write(video(box('udta', box('©xyz', '+51.5-0.1/')))),
  ],
])('fails as "%s" with "%s", and leaves no file behind', async (code, message, told, set) => {
  // Called here because the table is built on load, before `beforeEach` has made a `crop` to
  // change.
  set();
  await expect(cropVideo('long.mp4', { rect })).rejects.toMatchObject({ name: 'VideoCropError', code, message });
  expect(reports).toEqual(told.map((where) => `[velmora] videoCrop.${where}:`));
  expect([...phone.files]).toEqual([]);
});

it('stops a cut without ever failing', async () => {
  crop.answers.cancel = refusal('ERR');
  await cancelVideoCrop();
  phone.module = null;
  await cancelVideoCrop();
  expect(reports).toEqual(['[velmora] videoCrop.cancel:']);
});

/**
 * Its length decides the last two refusals: a start at 29,600 leaves 400 ms of the 500 needed, and
 * one at 30,000 leaves nothing.
 */
const film = { width: 1_282, height: 4_000, durationMs: 30_000 };

it.each<[Partial<CropOptions>, string]>([
  [{ rect: { ...rect, x: NaN } }, 'The crop needs four numbers.'],
  [{ rect: { ...rect, y: -0.1 } }, 'The crop starts outside the picture.'],
  [{ rect: { ...rect, width: 0.09 } }, 'The crop is too small.'],
  [{ rect: { ...rect, x: 0.00001 } }, 'The crop runs outside the picture.'],
  [{ startMs: -1 }, 'The start is not a time.'],
  [{ endMs: 0 }, 'The end is not a time.'],
  [{ startMs: 900, endMs: 900 }, 'The start has to come before the end.'],
  [{ endMs: 400 }, 'The kept part is too short.'],
  [{ startMs: 29_600 }, 'The kept part is too short.'],
  [{ startMs: 30_000 }, 'The start is after the end of the video.'],
])('refuses %o: %s', (options, message) => {
  expect(() => planCrop({ rect, ...options }, film, '1')).toThrow(message);
});

it('plans an even picture of at most 1920 pixels, and times within the video', () => {
  // x + width is 1.0000005, within the slack of 0.000001, and is cut back to 1. That leaves 641 by
  // 400 pixels, which need no shrinking; 641 is odd and becomes 642.
  const part = { x: 0.5, y: 0.25, width: 0.5000005, height: 0.1 };
  expect(planCrop({ rect: part, endMs: 45_000 }, film, '1')).toMatchObject({
    left: 0,
    right: 1,
    top: 0.5,
    outWidth: 642,
    outHeight: 400,
    startMs: 0,
    endMs: 30_000,
  });
  // 4000 pixels shrink by 0.48 to 1920, and 1282 to 615.36, whose nearest even number is 616. A
  // length of NaN skips the checks against it, so the end stays 0.
  expect(planCrop({ rect }, { ...film, durationMs: NaN }, '1')).toMatchObject({
    outWidth: 616,
    outHeight: 1_920,
    endMs: 0,
  });
  // A tenth passes as a fraction, but a tenth of 500 is 50 pixels, under the least of 64.
  expect(() => planCrop({ rect: { ...rect, width: 0.1 } }, { ...film, width: 500 }, '1')).toThrow('too small');
});
