/*
 * Runs the outbox functions against the platform's `files` and judges them mostly by what then
 * exists on disk. Both root folders are emptied before each test, but the set in which `keepFile`
 * notes its addresses lasts for the whole run. A test of forgotten files therefore needs names
 * that no earlier test has kept, or they would be spared.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { dropCached } from '@/backend/media/videoCache';
import { files } from '@/platform/files/files';
import { dropAllFiles, dropFile, dropForgottenFiles, dropReceivedFiles, keepFile } from './outboxFiles';

const outbox = `${files.documents}outbox/`;
const received = `${files.cache}chat-files/`;
const exists = async (uri: string) => (await files.size(uri)) !== null;

beforeEach(async () => {
  await files.remove(files.documents);
  await files.remove(files.cache);
});

it('keeps a file for its message, and leaves behind only what others need', async () => {
  const picked = `${files.cache}picked.jpg`;
  const [opened, album, shared] = [`${received}1/plan.pdf`, `${files.documents}album.jpg`, `${files.cache}shared.jpg`];
  // Each file holds its own address as text, so reading a copy tells which source it came from.
  for (const file of [picked, opened, album, shared]) await files.write(file, file);

  expect(await keepFile(picked, 'a', 'jpg')).toBe(`${outbox}a.jpg`);
  expect(await keepFile(opened, 'b', 'pdf')).toBe(`${outbox}b.pdf`);
  expect(await keepFile(album, 'c', 'jpg')).toBe(`${outbox}c.jpg`);
  expect(await keepFile(shared, 'd', 'jpg', 'copy')).toBe(`${outbox}d.jpg`);
  // Only `picked` is moved. `opened` lies among the received files and `album` outside the cache,
  // so both are copied, as is `shared`, which asks for it.
  expect(await Promise.all([picked, opened, album, shared].map(exists))).toEqual([false, true, true, true]);
  expect(await files.readText(`${outbox}a.jpg`)).toBe(picked);

  // The app was ended before the message knew of its copy.
  expect(await keepFile(picked, 'a', 'jpg')).toBe(`${outbox}a.jpg`);
  // What already lies in the outbox is answered as it is, so the id `e` makes no second file.
  expect(await keepFile(`${outbox}a.jpg`, 'e', 'jpg')).toBe(`${outbox}a.jpg`);
  expect(await files.readText(`${outbox}a.jpg`)).toBe(picked);
});

it('answers the source when it can’t be kept', async () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  expect(await keepFile(`${files.cache}gone.jpg`, 'gone', 'jpg')).toBe(`${files.cache}gone.jpg`);
  expect(error).toHaveBeenCalledWith('[velmora] outbox.keep:', expect.anything());
  error.mockRestore();
});

it('deletes what it was made for, and nothing elsewhere', async () => {
  const [kept, cached, album] = [`${outbox}1.mp4`, `${files.cache}1.mp4`, `${files.documents}1.mp4`];
  const all = [kept, cached, album];
  const left = () => Promise.all(all.map(exists));
  for (const file of all) await files.write(file, 'x');
  // Each function gets what the other one is for, the album and no address at all, and must leave
  // all three files alone.
  for (const file of [cached, album, '', undefined]) await dropFile(file);
  for (const file of [kept, album, '', undefined]) await dropCached(file);
  expect(await left()).toEqual([true, true, true]);
  await dropFile(kept);
  await dropCached(cached);
  expect(await left()).toEqual([false, false, true]);
});

it('deletes what no message needs any more', async () => {
  const [sent, waiting, clip] = [`${outbox}sent.jpg`, `${outbox}waiting.jpg`, `${outbox}waiting-thumb.jpg`];
  const old = [sent, waiting, clip, `${received}1/a.pdf`, `${received}2/b.pdf`];
  for (const file of old) await files.write(file, 'x');
  await files.write(`${files.cache}new.jpg`, 'x');
  const fresh = await keepFile(`${files.cache}new.jpg`, 'new', 'jpg'); // its message is stored in a moment

  // The stored text is searched for file names and not parsed, so `damaged` does no harm. `fresh`
  // is named nowhere and stays only because it was kept in this run.
  await dropForgottenFiles([JSON.stringify([{ uri: waiting, thumbUri: clip }]), 'damaged']);
  expect(await files.list(outbox)).toEqual([fresh, clip, waiting]);
  // The empty id makes `chat-files//`, which equals no listed folder, so it can't take the whole
  // folder along.
  await dropReceivedFiles(['', '1', '3']);
  expect(await files.list(received)).toEqual([`${received}2/`]);
  await dropAllFiles();
  expect([await files.list(outbox), await files.list(received)]).toEqual([[], []]);
});
