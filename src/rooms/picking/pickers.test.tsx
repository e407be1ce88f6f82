/*
 * Runs the picking code against real files and decoded pictures, with the platform picker's
 * answers stubbed. The early tests call the gallery or document pickers directly and look at the
 * attachments, the refusals and the files left behind. The later ones go a step further out:
 * through `pickAndHand`, where order and silence count, and through `noted` and
 * `sendInterruptedPick`, which meet only in the stored note and the outbox.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { loadOutbox } from '@/backend/data/outbox';
import { setOwner } from '@/backend/data/owner';
import { ATTACH_REFUSED } from '@/backend/models/attachments';
import { assertPhotoSendable } from '@/backend/models/momentLimits';
import { files } from '@/platform/files/files';
import { images } from '@/platform/pictures/images';
import { picker } from '@/platform/pictures/picker';
import { noted, sendInterruptedPick } from './interruptedPick';
import { pickAndHand } from './pickAndHand';
import { pickDocuments, pickFromGallery, takeWithCamera } from './pickers';

// Queued items carry an owner, and the last test expects this one on its photo.
beforeEach(() => {
  setOwner('ada');
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
});
afterEach(() => vi.restoreAllMocks());

/**
 * A photo of 40 by 20 pixels, red on the left, as a phone that was held upright writes it: to be turned clockwise, and
 * with the place where it was taken.
 */
async function turnedPhoto() {
  // Two squares of 20 pixels fill the canvas, so a turn can be told from where the red one ends
  // up.
  const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 20 });
  const context = canvas.getContext('2d');
  for (const [x, colour] of ['red', 'blue'].entries()) {
    if (context) context.fillStyle = colour;
    context?.fillRect(20 * x, 0, 20, 20);
  }
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg'));
  const plain = new Uint8Array((await blob?.arrayBuffer()) ?? []);
  const orientation = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0];
  const place = [0x88, 0x25, 0, 4, 0, 0, 0, 1, 0, 0, 0, 38];
  const letters = [...'Exif\0\0MM\0*\0\0\0\b'].map((letter) => letter.charCodeAt(0));
  const exif = [...letters, 0, 2, ...orientation, ...place, 0, 0, 0, 0];
  const uri = `${files.cache}turned.jpg`;
  // The length written ahead of the block counts its own two bytes: 14 + 2 + 12 + 12 + 4 is 44, so
  // 46 is written. Its high byte is fixed at 0, so the block can't grow past 253 bytes. The plain
  // picture loses its first two bytes because the start marker is already written in front.
  await files.write(uri, new Uint8Array([0xff, 0xd8, 0xff, 0xe1, 0, exif.length + 2, ...exif, ...plain.subarray(2)]));
  return uri;
}

/**
 * Compares red with blue instead of asking for exact colours, which JPEG doesn't keep. The canvas
 * is 40 by 40 so that the picture fits whichever way it is turned. A point outside the picture has
 * no colour and counts as not red.
 */
async function isRedAt(uri: string, x: number, y: number) {
  const bitmap = await createImageBitmap(new Blob([new Uint8Array(await files.readBytes(uri))]));
  const context = Object.assign(document.createElement('canvas'), { width: 40, height: 40 }).getContext('2d');
  context?.drawImage(bitmap, 0, 0);
  const [red = 0, , blue = 0] = context?.getImageData(x, y, 1, 1).data ?? [];
  return red > blue;
}

const pickedMedia = (...items: { kind: 'photo' | 'video'; uri: string; durationMs?: number }[]) =>
  vi.spyOn(picker, 'fromLibrary').mockResolvedValue({ status: 'picked', items });

it('sends a photo upright, and without the place where it was taken', async () => {
  const uri = await turnedPhoto();
  // Read before the pick, which deletes this file.
  const original = await files.readBytes(uri);
  // The source must fail the check first, or passing it later would prove nothing.
  expect(() => assertPhotoSendable(original)).toThrow('location');
  pickedMedia({ kind: 'photo', uri });
  const picked = await pickFromGallery();
  const sent = ('items' in picked && picked.items[0]?.uri) || '';
  assertPhotoSendable(await files.readBytes(sent));
  expect(await images.size(sent)).toEqual({ width: 20, height: 40 });
  expect(await files.size(uri)).toBeNull();
  // A clockwise turn brings the left side to the top: red at y = 5, blue at y = 35.
  expect([await isRedAt(sent, 10, 5), await isRedAt(sent, 10, 35)]).toEqual([true, false]);
});

// Twelve are picked and the first ten are looked at. Three of those are refused and still use up
// their places, so seven go out: the film of exactly 420 000 ms and six of the eight without a
// length. Two films are too long, yet their sentence comes once.
it('sends the first ten that can be sent, and tells once why others can’t', async () => {
  const long = `${files.cache}long.mp4`;
  await files.write(long, 'film');
  const video = { kind: 'video' as const, uri: 'file:a.mp4' };
  pickedMedia(
    { ...video, uri: long, durationMs: 420_001 },
    { ...video, durationMs: 420_000 },
    { ...video, durationMs: 500_000 },
    { kind: 'photo', uri: `${files.cache}gone.jpg` },
    ...Array.from({ length: 8 }, () => video),
  );
  expect(await pickFromGallery()).toEqual({
    items: [{ ...video, durationMs: 420_000 }, ...Array.from({ length: 6 }, () => video)],
    refused: [ATTACH_REFUSED.videoTooLong, ATTACH_REFUSED.photoUnreadable],
  });
  expect(await files.size(long)).toBeNull();
});

// The last column is either the refusal, as a string, or the parts of the attachment that matter.
// The film is far above the limit for files and still passes, as that limit isn't put to films.
it.each([
  [
    'a file at the limit',
    { name: 'a/b.pdf', size: 52_428_800 },
    { kind: 'file', name: 'b.pdf', mime: 'application/pdf' },
  ],
  ['one above it', { name: 'b.pdf', size: 52_428_801 }, ATTACH_REFUSED.tooLarge],
  ['one whose size nobody knows', { name: 'b.pdf' }, ATTACH_REFUSED.empty],
  ['an empty film', { name: 'b.mov', size: 0 }, ATTACH_REFUSED.empty],
  ['one whose size only the disk knows', { name: 'b.jpg', size: -1, type: 'image/gif' }, { kind: 'file' }],
  ['a film', { name: 'b.mov', size: 90_000_000 }, { kind: 'video' }],
  ['a photo', { name: 'b.jpg', size: 9, type: 'image/jpeg' }, { kind: 'photo' }],
])('takes %s among documents for what it is', async (_, document, sent) => {
  // The rows ending in .jpg need a real file: one is cleaned as a photo, the other has its size
  // read from the disk. The rest point nowhere, so a size that isn't told can't be found either.
  const uri = document.name.endsWith('.jpg') ? await turnedPhoto() : 'file:///nowhere/b';
  vi.spyOn(picker, 'documents').mockResolvedValue({ status: 'picked', items: [{ uri, ...document }] });
  const expected = typeof sent === 'string' ? { items: [], refused: [sent] } : { items: [sent], refused: [] };
  expect(await pickDocuments()).toMatchObject(expected);
});

it('hands over what can be sent, and then says what can’t', async () => {
  // Both callbacks push into one list, so it also shows their order. Of the four picks, the empty
  // one and the one whose camera fails must add nothing.
  const told: unknown[] = [];
  const chat = { roomId: 'a', onItems: told.push.bind(told), onNotice: told.push.bind(told) };
  const items = [{ kind: 'photo' as const, uri: 'file:a' }];
  await pickAndHand(async () => ({ items, refused: ['No.', 'Never.'] }), chat);
  await pickAndHand(async () => ({ items: [], refused: [] }), chat);
  vi.spyOn(picker, 'fromCamera').mockResolvedValue({ status: 'denied' });
  await pickAndHand(() => takeWithCamera('photo'), chat);
  vi.spyOn(picker, 'fromCamera').mockRejectedValue(new Error('No camera'));
  await pickAndHand(() => takeWithCamera('photo'), chat);
  expect(told).toEqual([items, 'No. Never.', 'Allow camera access to take a photo or video.']);
});

it('finds the chat again for a photo that was taken when the phone ended the app', async () => {
  const uri = await turnedPhoto();
  vi.spyOn(picker, 'interrupted').mockResolvedValue([{ kind: 'photo', uri }]);
  const goOn = () => sendInterruptedPick(() => undefined); // as before the rooms are known
  await noted('a', async () => {}); // came back
  await goOn();
  expect(await loadOutbox('a')).toEqual([]);

  // A pick that never settles leaves its note behind, as when the app is ended. Awaiting it would
  // hang the test.
  void noted('b', () => new Promise(() => {}));
  // The note is written in the background, so this tries until it is there. Tries before that
  // leave the photo alone.
  await vi.waitFor(async () => {
    await goOn();
    expect(await loadOutbox('b')).toMatchObject([{ kind: 'photo', owner: 'ada' }]);
  });
  // The picker would still give the same photo, but the note is gone, so it isn't queued twice.
  await goOn();
  expect(await loadOutbox('b')).toHaveLength(1);
});
