/*
 * Loads chat files over real requests to the test server's echo address, which answers with a
 * chosen status. `lies` stores a signed address for a path, and the spy on `open` records each
 * request and can act in the middle of a load. Each test starts as `ada` with an empty cache, as
 * one of them changes the account.
 */
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { addresses } from '@/backend/media/signedAddresses';
import { files } from '@/platform/files/files';
import { sharing } from '@/platform/files/sharing';
import { localCopy, openChatFile, useDownloadProgress } from './receivedFiles';

const received = `${files.cache}chat-files/`;
/** Lets the file be fetched at an address of the test server, which answers with that status. */
const lies = (path: string, status: number) =>
  addresses.get().signed.set(`media/${path}`, { url: `${location.origin}/echo/${status}`, until: Date.now() + 60_000 });

let requests: string[];
let onRequest = () => {};
beforeEach(async () => {
  setOwner('ada');
  await files.remove(files.cache);
  requests = [];
  // Taken before the spy replaces it, so that the recorded request still goes out.
  const open = XMLHttpRequest.prototype.open;
  vi.spyOn(XMLHttpRequest.prototype, 'open').mockImplementation(function (this: XMLHttpRequest, method, url) {
    requests.push(String(url));
    onRequest();
    open.call(this, method, url, true);
  });
});
afterEach(() => {
  onRequest = () => {};
  vi.restoreAllMocks();
});

it('loads a file once, however often it is opened, and tells how far it is', async () => {
  lies('a', 200);
  const seen: (number | null)[] = [];
  const Watch = () => void seen.push(useDownloadProgress('1'));
  const root = createRoot(document.createElement('div'));
  root.render(<Watch />);
  const file = { id: '1', path: 'a', name: 'plan.pdf' };
  // Both calls find no copy yet; the second then waits for the promise that the first has put
  // among the running downloads. The later call finds the finished file, so one request serves all
  // three.
  const copies = await Promise.all([localCopy(file), localCopy(file)]);
  expect(copies).toEqual([`${received}1/plan.pdf`, `${received}1/plan.pdf`]);
  expect(await localCopy(file)).toBe(copies[0]);
  expect(requests).toHaveLength(1);
  // The progress is cleared when the load ends, but React may render that only after the copy is
  // answered.
  await vi.waitFor(() => expect(seen.at(-1)).toBeNull());
  expect(seen).toContain(0);
  root.unmount();
});

it('leaves nothing behind that isn’t whole', async () => {
  lies('a', 500);
  const file = { id: '1', path: 'a', name: 'plan.pdf' };
  await expect(localCopy(file)).rejects.toThrow("couldn't get this file");
  expect(await files.list(`${received}1/`)).toEqual([]);

  lies('a', 200);
  // The load compares its account's map of downloads before and after the transfer, so even a
  // status of 200 is refused here and the part is removed.
  onRequest = () => setOwner('noor'); // on the same phone
  await expect(localCopy(file)).rejects.toThrow("couldn't get this file");
  expect(requests).toHaveLength(2);
  expect(await files.list(`${received}1/`)).toEqual([]);
});

// The long name takes 250 × 2 + 4 = 504 bytes, above the limit of 250, so it is cut to 50
// characters: 45 letters, the ellipsis and `.pdf`.
it.each([
  ['a path', '../../../documents/evil.pdf', 'evil.pdf'],
  ['a path of Windows', '..\\evil.pdf', 'evil.pdf'],
  ['the folder above', '..', 'File'],
  ['a path in disguise', '%2e%2e%2f%2E%2E%2fevil.pdf', '%2e%2e%2f%2E%2E%2fevil.pdf'],
  ['a bare percent sign', '50% off.pdf', '50% off.pdf'],
  ['more than a disk takes', `${'Ж'.repeat(250)}.pdf`, `${'Ж'.repeat(45)}….pdf`],
])('keeps a file whose name holds %s in its own folder', async (_, name, kept) => {
  lies('a', 200);
  const copy = await localCopy({ id: '1', path: 'a', name });
  const inside = copy.slice(`${received}1/`.length);
  expect(copy).toBe(`${received}1/${inside}`);
  // On disk `%2e` is written `%252e`. Decoding once gives `%2e` back and not a dot, while the bare
  // percent sign was never changed.
  expect(inside.replaceAll(/%[\da-f]{2}/gi, decodeURIComponent)).toBe(kept); // as a phone reads the address
});

it('offers to share what no app opens', async () => {
  lies('a', 200);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(files, 'openElsewhere').mockResolvedValue(false);
  // The first share succeeds and later ones fail, so the second opening reuses the loaded copy and
  // ends in the refusal.
  const share = vi.spyOn(sharing, 'file').mockResolvedValueOnce(true).mockResolvedValue(false);
  const file = { id: '1', path: 'a', name: 'plan.xyz', mime: 'chemical/x-xyz' };
  await openChatFile(file);
  expect(share).toHaveBeenCalledWith(`${received}1/plan.xyz`, { type: 'chemical/x-xyz' });
  await expect(openChatFile(file)).rejects.toThrow("Sharing isn't available");
});
