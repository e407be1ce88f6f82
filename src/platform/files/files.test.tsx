/*
 * Tries the file store through the same interface that the app uses. Each test starts with the
 * documents folder removed, while the cache folder stays as it was, so tests that work there write
 * their file first.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { files } from './files';

const folder = `${files.documents}outbox/`;
beforeEach(() => files.remove(files.documents));

it('keeps files by address, in folders that need no making', async () => {
  await files.write(`${folder}a.txt`, 'words');
  await files.write(`${folder}deep/b.bin`, new Uint8Array([1, 2, 3]));
  await files.copy(`${folder}a.txt`, `${files.documents}copy.txt`);
  await files.move(`${folder}a.txt`, `${folder}c.txt`);

  // A folder is listed once, with its slash, and not what lies in it. That a.txt is missing shows
  // that a move leaves nothing behind.
  expect(await files.list(folder)).toEqual([`${folder}c.txt`, `${folder}deep/`]);
  expect(await files.readText(`${files.documents}copy.txt`)).toBe('words');
  expect([...(await files.readBytes(`${folder}deep/b.bin`))]).toEqual([1, 2, 3]);

  await files.remove(folder);
  await files.remove(folder); // nothing there is no error
  expect(await files.size(`${folder}deep/b.bin`)).toBeNull();
  expect(await files.size(`${files.documents}copy.txt`)).toBe(5);
  // Reading a missing file rejects, where size answers null and remove does nothing.
  await expect(files.readText(`${folder}c.txt`)).rejects.toThrow('no file');
});

it('reads a range as Base64, cut off at the end of the file', async () => {
  const file = `${files.cache}range.bin`;
  await files.write(file, new Uint8Array([0, 1, 2, 3, 4]));
  expect([...(await files.readPart(file, 1, 3))]).toEqual([1, 2, 3]);
  expect([...(await files.readPart(file, 3, 100))]).toEqual([3, 4]);
  expect(await files.readPart(file, 5, 100)).toHaveLength(0);
});

it('writes a file piece by piece over an older one', async () => {
  const file = `${files.cache}archive.zip`;
  // The older content is longer than the new, so bytes left over from it would show at the end.
  await files.write(file, 'something longer from before');
  const writer = await files.openWriter(file);
  const piece = new Uint8Array([7]);
  writer.write(piece);
  // The writer must have its own copy by now. If it only kept the array, the file would hold 8 and
  // 8.
  piece[0] = 8; // the caller may use its buffer again
  writer.write(piece);
  await writer.close();
  expect([...(await files.readBytes(file))]).toEqual([7, 8]);
});

it('shows only what can run no scripts, for a page of the app’s own address could read its storage', async () => {
  const file = `${files.cache}drawing`;
  await files.write(file, '<svg xmlns="http://www.w3.org/2000/svg"><script>alert(1)</script></svg>');
  // The mock returns a window because openElsewhere takes null for a tab that didn't open and
  // downloads instead.
  const open = vi.spyOn(window, 'open').mockReturnValue(window);
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  const types = ['image/png', 'application/pdf', 'image/svg+xml', 'text/html', 'application/xhtml+xml'];
  for (const type of types) await files.openElsewhere(file, type);
  // PNG and PDF open in a tab; SVG, HTML and XHTML are downloaded.
  expect([open.mock.calls.length, download.mock.calls.length]).toEqual([2, 3]);
  vi.restoreAllMocks();
});
