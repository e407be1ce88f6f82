/*
 * Checks sharing in a browser without a share sheet: text goes into a dialog with a button for
 * copying, and files become downloads. Clicks on links are caught, so nothing is really
 * downloaded.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { clipboard } from '../device/clipboard';
import { files } from './files';
import { saveToGallery } from '../pictures/gallery';
import { sharing } from './sharing';

afterEach(() => vi.restoreAllMocks());

it('offers text for copying where there is no share sheet', async () => {
  const write = vi.spyOn(clipboard, 'write').mockResolvedValue();
  // Not awaited yet, because it completes only once the dialog is answered, which the click below
  // does.
  const shared = sharing.text('Join us on Velmora');
  await expect.element(page.getByText('Join us on Velmora')).toBeVisible();
  await page.getByRole('button', { name: 'Copy' }).click();
  await shared;
  expect(write).toHaveBeenCalledWith('Join us on Velmora');
});

it('downloads files where there is no share sheet and no gallery', async () => {
  const names: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    names.push(this.download);
  });
  const file = `${files.cache}chat.zip`;
  await files.write(file, 'zip');
  expect(await sharing.file(file, { type: 'application/zip' })).toBe(true);
  expect(await saveToGallery(file)).toBe('saved');
  // One comes from sharing and one from the gallery, both named after the end of the address.
  expect(names).toEqual(['chat.zip', 'chat.zip']);
});
