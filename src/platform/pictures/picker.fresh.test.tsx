/*
 * Goes through the picker as a user of the browser would: files are put into its hidden field, and
 * its own windows for cropping and filming are worked by their buttons. Each test starts the
 * picker without awaiting it, acts, and then awaits the answer, since that settles only after the
 * user's part.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { files } from '../files/files';
import { picker } from './picker';

/**
 * Draws a real PNG of the given size, because the picker reports the sizes it finds in the files.
 */
async function picture(name: string, width: number, height: number): Promise<File> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height });
  const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve));
  return new File([blob ?? ''], name, { type: 'image/png' });
}

// The browser's file window would close at once in a test, as if the user had backed out.
beforeEach(() => void vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(() => {}));

const choose = (...chosen: File[]) => userEvent.upload(page.elementLocator(fileField()), chosen);
/**
 * Looked up at each use, as the field exists only while a choice is open.
 */
const fileField = () => document.querySelector('input[type=file]') as HTMLInputElement;

it('hands over as many pictures as asked for, with their sizes', async () => {
  const picked = picker.fromLibrary({ kinds: ['photo', 'video'], limit: 2 });
  expect(fileField()).toMatchObject({ accept: 'image/*,video/*', multiple: true });
  // Three files for a limit of two: the field itself can't hold the user to a number, so the third
  // has to be dropped.
  await choose(await picture('a.png', 30, 20), await picture('b.png', 20, 30), await picture('c.png', 1, 1));
  expect(await picked).toEqual({
    status: 'picked',
    items: [
      { kind: 'photo', uri: expect.stringMatching(/^file:.*\.png$/), width: 30, height: 20 },
      { kind: 'photo', uri: expect.stringMatching(/^file:.*\.png$/), width: 20, height: 30 },
    ],
  });
  expect(fileField()).toBeNull();
});

it('lets the user cut a photo to the asked shape, or think better of it', async () => {
  const square = { kinds: ['photo'], crop: [1, 1] } as const;
  let picked = picker.fromLibrary(square);
  await choose(await picture('wide.png', 80, 40));
  await page.getByRole('slider', { name: 'Zoom' }).fill('2');
  await page.getByRole('button', { name: 'Use photo' }).click();
  // The largest square in 80 by 40 is 40 by 40, and a zoom of 2 leaves half of each side, 20 by
  // 20.
  expect(await picked).toMatchObject({ status: 'picked', items: [{ width: 20, height: 20 }] });

  picked = picker.fromLibrary(square);
  await choose(await picture('wide.png', 80, 40));
  await page.getByRole('button', { name: 'Cancel' }).click();
  // Backing out of the crop cancels the whole choice and doesn't hand over the uncut photo.
  expect(await picked).toEqual({ status: 'cancelled' });
});

it('takes a photo and a video with the camera', async () => {
  let taken = picker.fromCamera({ kind: 'photo' });
  await page.getByRole('button', { name: 'Take photo' }).click();
  expect(await taken).toMatchObject({ status: 'picked', items: [{ kind: 'photo', width: expect.any(Number) }] });

  taken = picker.fromCamera({ kind: 'video' });
  await page.getByRole('button', { name: 'Record' }).click();
  // Lets the recording gather some length before it is stopped.
  await new Promise((resolve) => setTimeout(resolve, 1500));
  await page.getByRole('button', { name: 'Stop' }).click();
  expect(await taken).toMatchObject({ status: 'picked', items: [{ kind: 'video', durationMs: expect.any(Number) }] });
});

it('keeps a document as it is, with its name', async () => {
  const picked = picker.documents();
  await choose(new File(['plan'], 'Our plan.txt', { type: 'text/plain' }));
  const answer = await picked;
  expect(answer).toMatchObject({ items: [{ name: 'Our plan.txt', size: 4, type: 'text/plain' }] });
  // The status is compared first so that the type has items. If nothing was picked, the value is
  // false and the check fails.
  expect(answer.status === 'picked' && (await files.readText(answer.items[0]?.uri ?? ''))).toBe('plan');
});
