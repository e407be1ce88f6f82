/*
 * Checks what picking a video answers and whether the picked file is deleted, with the picker and
 * the deletion mocked.
 */
import { expect, it, vi } from 'vitest';
import { files } from '@/platform/files/files';
import { picker } from '@/platform/pictures/picker';
import type { PickedMedia } from '@/platform/pictures/picker.types';
import { pickMomentVideo } from './momentVideo';

const uri = `${files.cache}clip.mp4`;
const TOO_LONG = { refused: 'That video is over 30 seconds. Choose a shorter one.' };

// A video of unknown length is accepted, and so is one of 30.4 seconds, although the message
// speaks of 30; at 31 seconds `allowLong` decides.
it.each<[Partial<PickedMedia>, allowLong: boolean, answer: object, isDropped: boolean]>([
  [{ durationMs: 31_000 }, false, TOO_LONG, true],
  [{ durationMs: 31_000 }, true, { uri, durationMs: 31_000 }, false],
  [{ durationMs: 30_400 }, false, { uri, durationMs: 30_400 }, false],
  [{}, false, { uri }, false],
])('picks a video of %o, longer ones allowed: %s', async (facts, allowLong, answer, isDropped) => {
  const remove = vi.spyOn(files, 'remove').mockResolvedValue();
  vi.spyOn(picker, 'fromLibrary').mockResolvedValue({ status: 'picked', items: [{ kind: 'video', uri, ...facts }] });
  expect(await pickMomentVideo({ allowLong })).toEqual(answer);
  // A refused video has to be removed once; one that is answered is still needed by the caller.
  expect(remove.mock.calls).toEqual(isDropped ? [[uri]] : []);
  vi.restoreAllMocks();
});
