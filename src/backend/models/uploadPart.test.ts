/*
 * Checks how a chat item becomes upload parts, how stored parts are read back, and how several
 * parts add up to one state and one progress.
 */
import { expect, it } from 'vitest';
import { chatParts, restoreParts, sendProgress, sendState, type UploadPart } from './uploadPart';

const VIDEO = {
  localId: '1',
  kind: 'video',
  path: 'room/me/1.mp4',
  uri: 'file:///1.mp4',
  thumbUri: 'file:///1.jpg',
  thumbPath: 'room/me/1.mp4.thumb.jpg',
  contentType: 'video/mp4',
};
/**
 * The order matters: main is the base of the later cases, and a single part or the last of two
 * must be the main file.
 */
const [thumbnail, main] = chatParts(VIDEO) as [UploadPart, UploadPart];

it('sends the thumbnail of a video first, and only that of a video', () => {
  expect([thumbnail, main]).toMatchObject([
    { jobId: 'thumb-1', path: VIDEO.thumbPath, fileUri: VIDEO.thumbUri, contentType: 'image/jpeg' },
    { jobId: 'chat-1', path: VIDEO.path, fileUri: VIDEO.uri, contentType: 'video/mp4' },
  ]);
  expect(chatParts({ ...VIDEO, thumbUri: null })).toEqual([main]);
  expect(chatParts({ ...VIDEO, kind: 'file' })).toEqual([main]);
});

it('restores what was stored, with defaults for what can be made good', () => {
  const done: UploadPart = { ...thumbnail, phase: 'uploaded', signings: 2, uploadedAt: 5 };
  expect(restoreParts(JSON.parse(JSON.stringify([done, main])))).toEqual([done, main]);
  // An unknown phase becomes queued and a count that is text becomes 0, while a bad time or reason
  // is left out, which leaves a fresh part.
  expect(restoreParts([{ ...main, phase: 'lost', signings: '2', uploadedAt: 'now', why: 7 }])).toEqual([main]);
});

// In the fourth case the good part is lost too, because one bad part makes the whole list
// undefined.
it.each<[unknown]>([
  [undefined],
  ['[]'],
  [[]],
  [[main, null]],
  [[main, { ...main, fileUri: 'content://picked/1' }]],
  [[{ ...main, fileUri: 'file://' }]],
  [[{ ...main, bucket: 'avatars' }]],
  [[{ ...main, path: 'x'.repeat(100_000) }]],
  [[{ ...main, jobId: 1 }]],
])('restores nothing when a part is beyond repair (case %#)', (stored) => {
  expect(restoreParts(stored)).toBeUndefined();
});

// Progress follows the last part only: uploading before queued gives 0, and uploaded before
// uploading gives the 0.4 passed in.
it.each<[UploadPart['phase'][], string, number]>([
  [[], 'queued', 0],
  [['queued', 'queued'], 'queued', 0],
  [['uploading', 'queued'], 'uploading', 0],
  [['uploaded', 'uploading'], 'uploading', 0.4],
  [['uploaded', 'uploaded'], 'uploaded', 1],
  [['uploaded', 'failed'], 'failed', 0],
])('%s together are %s', (phases, state, progress) => {
  const parts = phases.map((phase) => ({ ...main, phase }));
  expect(sendState(parts)).toBe(state);
  expect(sendProgress(parts, 0.4)).toBe(progress);
  // Being sent outranks the phases, even a failed one.
  expect(sendState(parts, true)).toBe('sent');
});
