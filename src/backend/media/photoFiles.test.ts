/*
 * Runs the photo store against a phone made of plain sets, where a restart is simply another
 * `start()` on the same files. Each store begins with an empty memory and learns from the listing
 * what is kept. Tests take away the network or hide a photo between requests, then compare what
 * `peek` answers with the files left and the paths fetched.
 */
import { expect, it } from 'vitest';
import { createPhotoFiles } from './photoFiles';

/**
 * Promise callbacks run before `setImmediate` does, and the fakes wait for nothing else, so
 * requests that were not awaited are done by then.
 */
const settled = () => new Promise(setImmediate);

/** A phone that keeps its files when the app starts again. */
function phone() {
  const kept = new Set<string>();
  const fetched: string[] = [];
  const network = { isThere: true };
  const hidden = new Set<string>();
  const start = () =>
    createPhotoFiles({
      root: '/faces/',
      files: {
        list: async (folder) => [...kept].filter((file) => file.startsWith(folder)),
        remove: async (folder) =>
          [...kept].filter((file) => file.startsWith(folder)).forEach((file) => kept.delete(file)),
        write: async (file) => void kept.add(file),
      },
      async fetchPhoto(path) {
        if (!network.isThere) throw new Error('offline');
        fetched.push(path);
        return new Uint8Array(1);
      },
      isHidden: async (path) => hidden.has(path),
      onError() {},
    });
  return { kept, fetched, network, hidden, start };
}

it('fetches a photo once, and shows it after a restart without the network', async () => {
  const { fetched, network, start } = phone();
  const first = start();
  // The first call notes the path before it waits for anything, so the other two return at once.
  for (let faces = 0; faces < 3; faces++) void first.request('ada', 'ada/1.jpg');
  await settled();
  expect(first.peek('ada')).toBe('/faces/ada_1.jpg');
  const next = start();
  await next.request('ada', 'ada/1.jpg');
  expect(fetched).toEqual(['ada/1.jpg']);
  network.isThere = false;
  const offline = start();
  await offline.request('ada', undefined);
  expect(offline.peek('ada')).toBe('/faces/ada_1.jpg');
});

it('keeps only the newest photo, the old one until it is there, and none of who has none', async () => {
  const { kept, network, start } = phone();
  const photos = start();
  await photos.request('ada', 'ada/1.jpg');
  network.isThere = false;
  // The failed fetch leaves the old file alone and forgets that this path was asked for, which
  // lets the same path be requested again below.
  await photos.request('ada', 'ada/2.jpg');
  expect(photos.peek('ada')).toBe('/faces/ada_1.jpg');
  network.isThere = true;
  void photos.request('ada', 'ada/2.jpg');
  // Overtakes the request for `2.jpg`: when that photo arrives, the path last asked for is
  // `3.jpg`, and it is dropped unwritten.
  await photos.request('ada', 'ada/3.jpg');
  await settled();
  expect(photos.peek('ada')).toBe('/faces/ada_3.jpg');
  expect([...kept]).toEqual(['/faces/ada_3.jpg']);
  await photos.request('ada', null);
  expect(photos.peek('ada')).toBeNull();
  expect(kept.size).toBe(0);
});

it('lets go of a photo that its person has hidden from the user since', async () => {
  const { kept, fetched, hidden, start } = phone();
  await start().request('ada', 'ada/1.jpg');
  hidden.add('ada/1.jpg');
  const next = start();
  // The name matches the kept file, so the store asks whether the photo is hidden, and removes it
  // without fetching.
  await next.request('ada', 'ada/1.jpg');
  expect(next.peek('ada')).toBeNull();
  expect(kept.size).toBe(0);
  expect(fetched).toHaveLength(1);
});
