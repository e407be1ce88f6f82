/*
 * Runs the real `exportChat` on a phone held in memory, and checks what is in the archive, which
 * files stay on the disk and which stages were announced. The mocks of files, downloads and signed
 * addresses share one `phone`, so a test changes the disk or the network by setting its fields.
 * The hook before each test resets it and signs a user in. `exported` starts the export at once,
 * so a test has to prepare the phone before calling it.
 */
import { unzipSync } from 'fflate';
import { beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { toMessage } from '@/backend/models/message';

const MB = 1024 * 1024;

/** The phone: its files, what its disk still takes, and what the network answers for each address. */
const phone = vi.hoisted(() => ({
  files: new Map<string, Uint8Array>(),
  room: Infinity,
  free: 1e12,
  answers: new Map<string, Uint8Array | 'refused' | 'failed'>(),
  // This callback and the next let a test make something happen in the middle of an export.
  onDownload: (_url: string) => {},
  onClose: () => {},
}));

vi.mock('@/platform/files/files', () => ({
  files: {
    cache: 'file:///cache/',
    // Folders exist here only as the beginnings of names, so removing by prefix takes a folder
    // with all that is in it.
    async remove(path: string) {
      for (const name of phone.files.keys()) if (name.startsWith(path)) phone.files.delete(name);
    },
    async openWriter(file: string) {
      const written: Uint8Array[] = [];
      // The file exists, still empty, from the moment it is opened, so an export that fails early
      // has something to clean up too.
      phone.files.set(file, new Uint8Array());
      return {
        write(bytes: Uint8Array) {
          // The refused write is subtracted as well, so a full disk stays full for whatever comes
          // after it.
          if ((phone.room -= bytes.length) < 0) throw new Error('no space left');
          written.push(bytes);
        },
        // The contents reach the file only here, after the callback, which may throw or sign the
        // user out first.
        async close() {
          phone.onClose();
          if (phone.files.has(file)) phone.files.set(file, Buffer.concat(written)); // else it was removed meanwhile
        },
      };
    },
    freeSpace: async () => phone.free,
    size: async (file: string) => phone.files.get(file)?.length ?? null,
    readPart: async (file: string, from: number, length: number) =>
      phone.files.get(file)?.subarray(from, from + length),
  },
}));
vi.mock('@/platform/files/transfers', () => ({
  async download(url: string, file: string) {
    phone.onDownload(url);
    const bytes = phone.answers.get(url);
    // A failure is kept as a word and not as bytes, so it becomes a 500, which `exportChat` counts
    // as a failed download.
    if (typeof bytes !== 'object') return 500;
    phone.files.set(file, bytes);
    return 200;
  },
}));
vi.mock('@/backend/client/supabase', () => {
  // The signed address is the path itself, which is how `download` finds the answer again. A
  // refused path gets no address and never comes that far.
  const addressOf = (path: string) => ({ path, signedUrl: phone.answers.get(path) === 'refused' ? null : path });
  const createSignedUrls = async (paths: string[]) => ({ data: paths.map(addressOf) });
  return { supabase: { storage: { from: () => ({ createSignedUrls }) } } };
});

const { Cancelled, exportChat } = await import('./exportChat');

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  phone.files.clear();
  phone.answers.clear();
  // Changes the object in place, because the mocks hold on to this very `phone`.
  Object.assign(phone, { room: Infinity, free: 1e12, onDownload() {}, onClose() {} });
  setOwner('ada');
});

/** Exports a chat of files that the network answers with these. */
function exported(found: Record<string, Uint8Array | 'refused' | 'failed'>, cancelled?: () => boolean) {
  // Each message is a minute later than the one before. The date is made in local time, so the
  // names in the archive begin at 0900 in whatever time zone the test runs.
  const messages = Object.entries(found).map(([path, answer], n) => {
    phone.answers.set(path, answer);
    const created_at = new Date(2025, 2, 7, 9, n).toISOString();
    return toMessage({ id: `${n}`, kind: 'photo', media_path: path, sender_user_id: 'noor', created_at });
  });
  const history = { messages, people: [], truncated: false };
  const stages: unknown[] = [];
  // Not awaited, so a test can look at the rejection and at the stages reached before it.
  const file = exportChat({
    room: { kind: 'friends' },
    title: 'Évora #1',
    history,
    withMedia: true,
    onProgress: ({ stage }) => stages.push(stage),
    cancelled,
  });
  return { file, stages };
}

const photo = new Uint8Array([1, 2, 3]);

it('leaves out what does not fit or can’t be had, takes the rest, and tells why in both files', async () => {
  // An archive from an earlier export. It must be gone at the end, where only the new one may
  // remain.
  phone.files.set('file:///cache/exports/old/old.zip', photo);
  const downloaded: string[] = [];
  phone.onDownload = (url) => downloaded.push(url);
  const { file, stages } = exported({
    film: new Uint8Array(200 * MB),
    talk: new Uint8Array(60 * MB),
    small: new Uint8Array(MB).fill(7),
    gone: 'refused',
    broken: 'failed',
  });
  const { uri, name, bytes, messages, left } = await file;
  // With a limit of 250 MB the film takes 200, the talk would make it 260 and is left out, and the
  // small one still fits at 201.
  expect({ messages, left }).toEqual({ messages: 5, left: { limit: 1, refused: 1, failed: 1 } });
  // The talk is downloaded although it is left out, because its size is known only afterwards. The
  // refused file has no address to download from.
  expect(downloaded).toEqual(['film', 'talk', 'small', 'broken']);
  // Media is announced before each of the five files and once more when all are done, which makes
  // six.
  expect(stages).toEqual([...Array(6).fill('media'), 'packing', 'ready']);
  expect([...phone.files.keys()]).toEqual([uri]);
  expect(uri.split('/').pop()).toBe(name); // what is shared is called by its address

  const archive = phone.files.get(uri) ?? photo;
  expect(archive.length).toBe(bytes);
  const entries = unzipSync(archive);
  // Time and number follow the place among the messages, so the talk that was left out leaves a
  // gap between 0 and 2.
  const names = ['media/2025-03-07_0900_0.jpg', 'media/2025-03-07_0902_2.jpg'];
  expect(Object.keys(entries)).toEqual([...names, 'chat.html', 'chat.txt']);
  // The film is all zeros, so the sevens show that this entry holds its own bytes and not those of
  // the film.
  expect(entries[names[1] ?? '']?.every((byte) => byte === 7)).toBe(true);
  for (const told of ['chat.html', 'chat.txt']) {
    const text = new TextDecoder().decode(entries[told]);
    expect(text.match(/not included: [^)<]*/g)).toEqual([
      'not included: the export reached its size limit',
      'not included: no longer available to you',
      'not included: it could not be downloaded',
    ]);
  }
});

it('takes no more than a third of what is free', async () => {
  // A third of 8, rounded down, is 2 bytes. Each photo has 3, so each is fetched, found too large
  // and left out, and the used size stays at 0.
  phone.free = 8;
  const { file } = exported({ first: photo, second: photo });
  expect((await file).left.limit).toBe(2);
});

// The last item of each row prepares what goes wrong. It returns a function only where the export
// is to be stopped through `cancelled`.
it.each<[string, unknown, () => (() => boolean) | void]>([
  ['the disk is full', new Error('no space left'), () => void (phone.room = 100)],
  [
    'the disk turns out full at the end',
    new Error('late'),
    () => {
      // Throws at the second closing too, the one in the clean-up. `exportChat` swallows that one,
      // so the caller gets the first error.
      phone.onClose = () => {
        throw new Error('late');
      };
    },
  ],
  [
    'the user cancels',
    new Cancelled(),
    () => {
      let isCancelled = false;
      phone.onDownload = () => void (isCancelled = true);
      return () => isCancelled;
    },
  ],
  ['the user has signed out before', new Cancelled(), () => setOwner(null)],
  [
    'somebody else signs in during a download',
    new Cancelled(),
    () => {
      phone.onDownload = () => setOwner('noor');
    },
  ],
  [
    'the user signs out while the file is closed',
    new Cancelled(),
    () => {
      // By now the checks around the downloads have passed, so only the one after closing can
      // notice that the user is gone.
      phone.onClose = () => setOwner(null);
    },
  ],
])('leaves nothing behind when %s', async (_, error, happen) => {
  // `happen()` is an argument, so it has prepared the phone before `exported` starts.
  const { file, stages } = exported({ first: photo, second: photo }, happen() ?? undefined);
  await expect(file).rejects.toThrow(error as Error);
  expect([...phone.files.keys()]).toEqual([]);
  expect(stages).not.toContain('ready');
});

it('spares the next export when one that was left ends late', async () => {
  let next: ReturnType<typeof exported> | undefined;
  let isLeft = false;
  // The first download marks its export as left and starts the next one. The guard is needed
  // because the next one downloads too and would otherwise start a third.
  phone.onDownload = () => {
    if (next) return;
    isLeft = true;
    next = exported({ first: photo });
  };
  const { file } = exported({ first: photo }, () => isLeft);
  await expect(file).rejects.toThrow(Cancelled);
  const { uri } = (await next?.file) ?? {};
  // The first export cleans up while the next one may still be at work. It removes only its own
  // folder, so the archive of the next one is what remains.
  expect([...phone.files.keys()]).toEqual([uri]);
});
