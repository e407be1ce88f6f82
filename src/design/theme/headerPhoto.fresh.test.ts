/*
 * Follows a header photo through its life: picking moves it into the appearance folder under a
 * numbered name, pruning deletes the others, and the existence check would sooner keep a photo
 * than lose it. The picker is mocked and the file calls are spied on, so no real file is touched.
 * Each test queues one failure to pin down what the caller gets then.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { pickFromLibrary } from '@/backend/media/photoPicking';
import { files } from '@/platform/files/files';
import { chooseHeaderPhoto } from './chooseHeaderPhoto';
import { headerPhotoExists, pruneHeaderPhotos } from './headerPhotoFiles';

vi.mock('@/backend/media/photoPicking');

const folder = 'file:///documents/appearance/';

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(files, 'documents', 'get').mockReturnValue('file:///documents/');
});
afterEach(() => vi.restoreAllMocks());

it('keeps the photo that was picked, and passes on why there is none', async () => {
  // The first move works and the second fails, so the same picked photo ends once as kept and once
  // as cancelled.
  const move = vi.spyOn(files, 'move').mockResolvedValueOnce().mockRejectedValueOnce(new Error('full'));
  vi.mocked(pickFromLibrary).mockResolvedValue({ uri: 'file:///cache/cut.jpg' });
  const kept = await chooseHeaderPhoto();
  expect(kept).toEqual({ uri: expect.stringMatching(/^file:\/\/\/documents\/appearance\/header-\d+\.jpg$/) });
  expect(move).toHaveBeenCalledWith('file:///cache/cut.jpg', 'uri' in kept && kept.uri);
  expect(await chooseHeaderPhoto()).toEqual({ cancelled: true });
  vi.mocked(pickFromLibrary).mockResolvedValue({ denied: true });
  expect(await chooseHeaderPhoto()).toEqual({ denied: true });
});

it('prunes every photo but the one in use, whatever fails on the way', async () => {
  vi.spyOn(files, 'list').mockResolvedValue(['1', '2', '3'].map((name) => `${folder}header-${name}.jpg`));
  // The removal of header-1 fails. That header-3 is still asked for shows that one failure doesn't
  // stop the rest.
  const remove = vi.spyOn(files, 'remove').mockRejectedValueOnce(new Error('busy')).mockResolvedValue();
  await pruneHeaderPhotos(`${folder}header-2.jpg`);
  expect(remove.mock.calls).toEqual([[`${folder}header-1.jpg`], [`${folder}header-3.jpg`]]);
});

it('drops no photo because the check for it failed', async () => {
  // A size of null means that there is no file, so the answer is false. A rejection tells nothing,
  // so it counts as true.
  const size = vi.spyOn(files, 'size').mockResolvedValueOnce(null);
  expect(await headerPhotoExists(`${folder}header-1.jpg`)).toBe(false);
  size.mockRejectedValueOnce(new Error('busy'));
  expect(await headerPhotoExists(`${folder}header-1.jpg`)).toBe(true);
});
