/*
 * Runs sending and the tray against a local backend as three people: Ada, who sends, Noor, who
 * shares her room, and Sam, who is never let in. Requests of their clients pass through `network`,
 * which counts them and, steered by `cut` and `isDoubling`, loses or repeats them. The picture
 * editor and the phone's files are replaced by a map of bytes, so `weigh` alone decides how heavy
 * a sticker gets. The tests then compare the rows in the database with the files in the buckets,
 * because a sticker is only whole when both exist.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { ImageFormat } from '@/platform/pictures/images.types';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';
import type { GiphyRef } from '../giphyRef';

/**
 * Imported inside a function and not at the top: `vi.doMock` only affects imports that come after
 * it, so these must load once `beforeAll` has set up its mocks.
 */
const modules = async () => ({
  ...(await import('./sending')),
  ...(await import('./tray')),
  ...(await import('@/backend/media/signedAddresses')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('@/rooms/members')),
  ...(await import('../expression')),
});

const nothing = { place: false, glow: false, activity: false, battery: false };
const at = (file: string) => `https://media.giphy.com/media/a/${file}`;
const gif: GiphyRef = {
  id: 'a1',
  title: 'Waving',
  width: 200,
  height: 113,
  urls: { still: at('s.gif'), small: at('s.webp'), full: at('f.gif') },
};
/**
 * The line break and the double spaces are there to be tidied to "Our cat". Width and height are
 * given, so `drawSticker` never asks `images.size`, which the mock doesn't have.
 */
const photo = { uri: 'photo', shape: 'circle', label: '  Our \n cat ', width: 1000, height: 800 } as const;

let backend: Backend;
let ada: Person<typeof modules>;
let noor: Person<typeof modules>;
let stranger: Person<typeof modules>;
let room: string;
let member: string;

/** How many bytes a drawn sticker has, by its quality. */
let weigh: (quality: number) => number = () => 9;
/** The phone's files, which are only looked at for their bytes. */
const drawn = new Map<string, Uint8Array>();

/** Fails a request of a run: on its way there, or on the way back. After it the network may stay away. */
let cut: { at: number; way: 'there' | 'back'; isOver: boolean } | null = null;
/**
 * Counts only database and storage requests. `cutEverywhere` sets it back to 0 before each run, so
 * that `cut.at` means the nth request of that run.
 */
let requests = 0;
let wakes = 0;
/** The network sends each new row twice and gives the second answer, as it may when a connection breaks. */
let isDoubling = false;

/**
 * Taken before `fetch` is stubbed; otherwise `network` would call itself.
 */
const direct = globalThis.fetch;
async function network(...[to, init]: Parameters<typeof fetch>): Promise<Response> {
  if (String(to).endsWith('/ring')) {
    wakes++;
    return Response.json({ sent: 0 });
  }
  if (!/\/(rest|storage)\//.test(String(to))) return direct(to, init);
  requests++;
  // With `at: 2`, only the second request fails; with `isOver` as well, the second and each one
  // after it, clean-up included.
  const isCut = cut !== null && (requests === cut.at || (cut.isOver && requests > cut.at));
  // The first answer is thrown away and the same row, with the same id, is sent again below. Only
  // inserts are doubled, so the lookup that follows a refusal goes out once.
  if (isDoubling && init?.method === 'POST' && /\/rest\/v1\/(messages|sticker_tray)/.test(String(to)))
    await direct(to, init);
  if (!isCut) return direct(to, init);
  // On the way back the backend has done the work and only the answer is lost, so the caller sees
  // the same error as for a request that never arrived.
  if (cut?.way === 'back' && requests === cut.at) await direct(to, init);
  throw new TypeError('fetch failed');
}

beforeAll(async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.stubGlobal('fetch', network);
  vi.doMock('@/platform/pictures/images', () => ({
    images: {
      // The size is fixed at 512 by 512, so that `checkSticker` can only object to the number of
      // bytes.
      async edit(_uri: string, _steps: unknown, { quality }: ImageFormat) {
        const uri = `file:///${quality}.webp`;
        drawn.set(uri, new Uint8Array(weigh(quality)).fill(7));
        return { uri, width: 512, height: 512 };
      },
    },
  }));
  vi.doMock('@/platform/files/files', () => ({
    files: { readBytes: async (uri: string) => drawn.get(uri), remove: async (uri: string) => void drawn.delete(uri) },
  }));
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
  room = (await ada.createRoom('Home', 'friends', nothing)).id;
  // Noor is entered straight in the database. Sam gets no such line, which is what makes him the
  // stranger.
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
  member = (await ada.roomPeople(room)).find(({ userId }) => userId === ada.id)?.memberId ?? '';
});
afterAll(async () => {
  // The `?.` matters when `beforeAll` failed before everybody had arrived.
  for (const person of [ada, noor, stranger]) await person?.leave();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await backend.close();
});
beforeEach(async () => {
  // Must come before the files are cleared, since that goes through `network` too and could be cut
  // off.
  cut = null;
  weigh = () => 9;
  await backend.db.query('delete from messages');
  await backend.db.query('delete from sticker_tray');
  await clear('media');
  await clear('stickers');
});

/**
 * Sorted, so that rows and files can be compared as lists whatever order the database returns.
 */
const column = async (sql: string) =>
  (await backend.db.query<{ path: string }>(sql)).rows.map(({ path }) => path).toSorted();
const filesIn = (bucket: string) => column(`select name as path from storage.objects where bucket_id = '${bucket}'`);
const clear = async (bucket: string) => ada.supabase.storage.from(bucket).remove(await filesIn(bucket));
const shown = {
  media: () => column("select media_path as path from messages where kind = 'sticker'"),
  stickers: () => column('select path from sticker_tray'),
};

it('shows every kind of expression to the room as it was sent, and nothing to a stranger', async () => {
  wakes = 0;
  const own = await ada.addToTray(photo);
  await ada.sendGif(room, member, gif);
  await ada.sendGiphySticker(room, member, gif);
  await ada.sendPackSticker(room, member, 'orbit', 'star');
  await ada.sendTraySticker(room, member, own);
  // Removed before Noor looks, so the picture she sees can only be the copy that was made for the
  // room.
  await ada.removeFromTray(own);

  expect(await ada.listTray()).toEqual([]);
  const sent = (await noor.listMessages(room)).map((message) => noor.expressionOf(message));
  const [copy] = await filesIn('media');
  expect(sent).toHaveLength(4);
  expect(sent).toEqual(
    expect.arrayContaining([
      { type: 'gif', ref: gif },
      { type: 'giphy-sticker', ref: gif },
      expect.objectContaining({ type: 'pack', pack: 'orbit', id: 'star' }),
      { type: 'photo', path: copy, shape: 'circle', label: 'Our cat' },
    ]),
  );
  const picture = await direct((await noor.signedUrl('media', copy ?? '')) ?? '');
  expect(new Uint8Array(await picture.arrayBuffer())).toEqual(new Uint8Array(9).fill(7));
  // One for each message; adding to the tray and removing from it wake nobody.
  expect(wakes).toBe(4);

  expect(await stranger.listMessages(room)).toEqual([]);
  expect(await stranger.signedUrl('media', copy ?? '')).toBeNull();
  // 42501 is Postgres's code for insufficient privilege: the database itself refuses the row.
  await expect(stranger.sendGif(room, member, gif)).rejects.toMatchObject({ code: '42501' });
});

/**
 * These rows have no picture in storage, so a test that uses them can't expect files and rows to
 * match in "stickers".
 */
const fillTray = (count: number) =>
  backend.db.query(
    "insert into sticker_tray (id, user_id, shape, bytes) select gen_random_uuid(), $1, 'square', 1 from generate_series(1, $2)",
    [ada.id, count],
  );

/** Runs it until no request of it is left to be cut off. */
async function cutEverywhere(run: () => Promise<unknown>, isOver: boolean, check: (isDone: boolean) => Promise<void>) {
  for (const way of ['there', 'back'] as const) {
    // A run of three requests is cut at 1, 2 and 3; at step 4 it makes fewer than four, so nothing
    // was cut and the loop ends.
    for (let step = 1; ; step++) {
      cut = { at: step, way, isOver };
      requests = 0;
      const isDone = await run().then(
        () => true,
        () => false,
      );
      cut = null;
      // `requests` is read after this, so a check must not go through `network` itself.
      await check(isDone);
      if (requests < step) break;
    }
  }
}

it.each(['media', 'stickers'] as const)(
  'leaves no sticker in "%s" without its picture, whatever fails, and no picture without its sticker',
  async (bucket) => {
    const own = await ada.addToTray(photo);
    const run = () => (bucket === 'media' ? ada.sendTraySticker(room, member, own) : ada.addToTray(photo));
    // Starts at 0 for "media" and at 1 for "stickers", where `own` is already kept.
    let known = (await shown[bucket]()).length;
    await cutEverywhere(run, false, async (isDone) => {
      const rows = await shown[bucket]();
      // Exact equality holds here because only one request fails: the lookup or clean-up after it
      // still gets through.
      expect(await filesIn(bucket)).toEqual(rows);
      expect(rows.length).toBe(known + Number(isDone)); // nobody is told of a failure that wasn't one
      known = rows.length;
    });
    // With the network gone the clean-up fails too, so a picture may stay behind without a row. A
    // row without its picture is still not allowed.
    await cutEverywhere(run, true, async () => {
      expect(await filesIn(bucket)).toEqual(expect.arrayContaining(await shown[bucket]()));
    });
  },
);

it('knows a sticker that arrived although the network asked for it twice, even the last one', async () => {
  // 118 and the two added below make 120, the most a tray holds, so the repeat of the last insert
  // meets a full tray although the first one stood.
  await fillTray(118);
  isDoubling = true;
  await ada.sendTraySticker(room, member, await ada.addToTray(photo));
  await ada.addToTray(photo);
  isDoubling = false;
  expect(await filesIn('media')).toEqual(await shown.media());
  expect(await filesIn('stickers')).toHaveLength(2);
});

it('makes a sticker in the best quality that fits, and keeps no more than 120', async () => {
  // One byte too many at 0.82 and 0.7, exactly the limit from 0.58 down: the third attempt is the
  // one kept.
  weigh = (quality) => (quality > 0.6 ? 102_401 : 102_400);
  await ada.addToTray(photo);
  const { rows } = await backend.db.query('select bytes, label from sticker_tray');
  expect(rows).toEqual([{ bytes: 102_400, label: 'Our cat' }]);
  weigh = () => 102_401;
  await expect(ada.addToTray(photo)).rejects.toThrow('too detailed');

  weigh = () => 9;
  // With the sticker made above that is 120, so the next one is refused.
  await fillTray(119);
  await expect(ada.addToTray(photo)).rejects.toThrow('Your stickers are full');
  // The refused sticker's picture was stored before its row was tried, and has to be gone again.
  expect(await filesIn('stickers')).toHaveLength(1);
  expect(drawn.size).toBe(0);
});

it('sends no error page for a sticker whose picture is gone', async () => {
  const own = await ada.addToTray(photo);
  // Signs an address while the picture still exists. Sending has to refuse whether it then gets no
  // address or an answer that isn't ok.
  await ada.signedUrl('stickers', own.path);
  await clear('stickers');
  await expect(ada.sendTraySticker(room, member, own)).rejects.toThrow("That sticker couldn't be read. Try again.");
  expect(await filesIn('media')).toEqual([]);
});
