/*
 * Tests how files are stored, shown, replaced and removed, against a locally started backend. Ada
 * and Noor share a new room in each test, and the stranger is in none of them. Ada's modules are
 * loaded as on a phone and with fake picture tools, the others' without these mocks. Deletions
 * pass through a stubbed `fetch`, which notes their paths and can claim success without removing
 * anything. Storage is not emptied between tests, so one that compares the whole list of stored
 * files depends on what earlier tests left behind.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { joined, video } from '@/backend/models/mp4.fake';
import type { Images } from '@/platform/pictures/images.types';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

/** Node draws no pictures: each copy is the same small one. */
const images = {
  size: vi.fn<Images['size']>(async () => ({ width: 1600, height: 1200 })),
  edit: vi.fn<Images['edit']>(async () => ({ uri: 'data:,small', width: 720, height: 540 })),
};

const modules = async () => ({
  ...(await import('./chatMedia')),
  ...(await import('@/moments/momentFiles')),
  ...(await import('@/account/myPhoto')),
  ...(await import('./personPhotos')),
  ...(await import('./purges')),
  ...(await import('./signedAddresses')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/platform/kept/storage')),
});

let backend: Backend;
let ada: Person<typeof modules>;
let noor: Person<typeof modules>;
let stranger: Person<typeof modules>;
let room: string;
let adaInRoom: string;

/** What was asked to be removed, a list a request. With `keepsAll` the backend removes nothing and calls it a success. */
const removals: string[][] = [];
let keepsAll = false;

beforeAll(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  backend = await startBackend();
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
    // Every DELETE is taken for a removal from storage, whose JSON body lists the paths as
    // `prefixes`. One without such a body would throw here.
    if (init?.method !== 'DELETE') return fetch(to, init);
    removals.push(JSON.parse(String(init.body)).prefixes);
    return keepsAll ? Response.json([]) : fetch(to, init);
  });
  // `doMock` is not hoisted and works only on imports that come later, so the order counts: mock,
  // let Ada arrive, unmock, let the others arrive.
  vi.doMock('@/platform/pictures/playerHeaders', () => ({ playersSendHeaders: true })); // Ada has a phone, the others browsers
  vi.doMock('@/platform/pictures/images', () => ({ images }));
  ada = await arrive(backend, 'Ada', modules);
  vi.doUnmock('@/platform/pictures/playerHeaders');
  vi.doUnmock('@/platform/pictures/images');
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
});
afterAll(async () => {
  // When the setup fails halfway, some of them never arrived, and the backend must still be
  // closed.
  for (const person of [ada, noor, stranger]) await person?.leave();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await backend.close();
});

beforeEach(async () => {
  // A room of its own keeps each test's paths, which start with the room's id, apart from those of
  // other tests.
  const { data, error } = await ada.supabase.rpc('create_constellation', {
    p_name: 'Home',
    p_kind: 'friends',
    p_place: false,
    p_glow: false,
    p_activity: false,
    p_battery: false,
  });
  if (error) throw error;
  room = data[0]?.constellation_id ?? '';
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
  // Ada's photo is shared with the room directly in the table. The membership's id that comes back
  // is what her messages name as their sender.
  const { rows } = await backend.db.query(
    'update public.memberships set share_photo = true where constellation_id = $1 and user_id = $2 returning id',
    [room, ada.id],
  );
  adaInRoom = String(Object(rows[0]).id);
  keepsAll = false;
  removals.length = 0;
});

const JPEG = joined(Uint8Array.of(0xff, 0xd8, 0xff, 0xda, 0, 2, 1, 2, 3, 0xff, 0xd9));
/** An address that Node can read like a file. */
const fileOf = (bytes: Uint8Array) => `data:;base64,${Buffer.from(bytes).toString('base64')}`;
const photo = fileOf(JPEG);

/**
 * Reads the table itself, past the policies: files of all buckets and all people, by name only.
 */
const stored = async () => {
  const { rows } = await backend.db.query('select name from storage.objects order by name');
  return rows.map((row) => String(Object(row).name));
};
/**
 * Asks for a fresh address, since one held from before would say nothing about what the person may
 * open now. "refused" and "failed" both count as not opening.
 */
const opens = async (person: Person<typeof modules>, bucket: 'avatars' | 'media' | 'moments', path: string) => {
  const signed = await person.signMedia(bucket, path, { fresh: true });
  return typeof signed === 'object' && (await fetch(signed.url)).ok;
};
/**
 * Null stands for a profile without a photo as well as for one that this person can't see.
 */
const photoNamedBy = async (person: Person<typeof modules>) => {
  const { data } = await person.supabase.from('profiles').select('photo_path').eq('id', ada.id).maybeSingle();
  return data?.photo_path ?? null;
};

it('shows a photo to those who share a room, until it is replaced or cleared', async () => {
  const first = await ada.setMyPhoto(photo);
  expect(await photoNamedBy(noor)).toBe(first);
  expect(await Promise.all([ada, noor, stranger].map((person) => opens(person, 'avatars', first)))).toEqual([
    true,
    true,
    false,
  ]);

  // The second argument names the photo to be replaced, whose file has to be gone afterwards.
  const second = await ada.setMyPhoto(photo, first);
  expect(await photoNamedBy(noor)).toBe(second);
  expect(await stored()).toEqual([second]);
  // Ada was given an address for it just above. Removing a file must also forget its address, or
  // it would be offered for up to 55 minutes more.
  expect(ada.heldAddress('avatars', first)).toBeNull();

  await ada.clearMyPhoto(second);
  expect(await photoNamedBy(noor)).toBeNull();
  expect(await stored()).toEqual([]);
});

it('keeps the old photo when the profile does not take the new one', async () => {
  const first = await ada.setMyPhoto(photo);
  // An update that the policies keep from its row changes nothing, and is no error.
  await backend.db.exec('create policy frozen on public.profiles as restrictive for update using (false)');
  // The policy has to go even when an expectation fails, or later tests could not change a profile
  // either.
  try {
    await expect(ada.setMyPhoto(photo, first)).rejects.toMatchObject({ code: 'PGRST116' });
    await expect(ada.clearMyPhoto(first)).rejects.toMatchObject({ code: 'PGRST116' });
  } finally {
    await backend.db.exec('drop policy frozen on public.profiles');
  }
  // The row still names the old photo, so its file must not have been removed before the update
  // was known to work.
  expect(await opens(noor, 'avatars', first)).toBe(true);
  await ada.purgeMyMedia();
});

it('sends a voice note once, however often it is tried, and lets only the room hear it', async () => {
  const id = crypto.randomUUID();
  const path = `${room}/${ada.id}/${id}.m4a`;
  // More than are kept: of these 60, the message that comes back has the first 48, 0 to 47.
  const peaks = Array.from({ length: 60 }, (_, n) => n);
  const note = { id, constellationId: room, senderMemberId: adaInRoom, kind: 'voice', path, body: '7', peaks } as const;
  const sent = await ada.sendMediaMessage({ ...note, uri: photo });
  expect(sent).toMatchObject({
    id,
    kind: 'voice',
    body: '7',
    mediaPath: path,
    peaks: peaks.slice(0, 48),
    flareId: null,
  });
  // The same id and path mean the same message: a second try gets the stored one back, not an
  // error about a duplicate.
  const again = await ada.sendMediaMessage({ ...note, uri: photo });
  expect(again).toMatchObject({ id, peaks: sent.peaks, senderUserId: ada.id });
  expect(await opens(noor, 'media', path)).toBe(true);
  expect(await opens(stranger, 'media', path)).toBe(false);
});

it('puts a small picture beside a photo, which goes when the photo goes', async () => {
  const id = crypto.randomUUID();
  const path = `${room}/${ada.id}/${id}.jpg`;
  const small = `${path}.thumb.jpg`;
  const row = { id, constellationId: room, senderMemberId: adaInRoom, kind: 'photo', path, uri: photo } as const;
  expect(await ada.sendMediaMessage(row)).toMatchObject({ mediaPath: path, thumbPath: small });
  // The fake photo is 1600 by 1200, so the box of 720 by 960 allows 0.45 across and 0.8 down. The
  // smaller one decides, and the width is set to 720.
  expect(images.edit).toHaveBeenCalledWith(photo, [{ resize: { width: 720 } }], expect.anything());
  expect([await opens(noor, 'media', small), await opens(stranger, 'media', small)]).toEqual([true, false]);
  await ada.deleteMessageForEveryone(id);
  // The small picture's name begins with the photo's whole path, so this finds either of them if
  // it was left.
  expect((await stored()).filter((name) => name.startsWith(path))).toEqual([]);
});

// At 800 by 600 the width would shrink to 0.9, which is above the limit of 0.8, so no copy is
// made. Both cases change one call only; the next photo gets the usual answers again.
it.each<[string, () => void]>([
  ['can’t be drawn', () => images.edit.mockRejectedValueOnce(new Error('No memory.'))],
  ['would be no smaller', () => images.size.mockResolvedValueOnce({ width: 800, height: 600 })],
])('sends a photo also when its small picture %s', async (_, prepare) => {
  prepare();
  const id = crypto.randomUUID();
  const path = `${room}/${ada.id}/${id}.jpg`;
  const row = { id, constellationId: room, senderMemberId: adaInRoom, kind: 'photo', path, uri: photo } as const;
  expect(await ada.sendMediaMessage(row)).toMatchObject({ mediaPath: path, thumbPath: null });
  expect((await stored()).filter((name) => name.startsWith(path))).toEqual([path]);
  await ada.purgeMyMedia();
});

it('checks a moment before it goes, and gives its file only to whom it is shown', async () => {
  const path = `${room}/${ada.id}/${crypto.randomUUID()}.mp4`;
  const clip = { kind: 'video', uri: fileOf(video()) };
  // The answer is the clip's length in milliseconds.
  expect(await ada.checkMomentFile(clip)).toBe(5_000);
  expect(await ada.uploadMomentFile({ ...clip, path })).toBe(5_000);
  expect(await ada.uploadMomentFile({ ...clip, path })).toBe(5_000); // the first answer may have been lost
  const phone = await ada.momentSource(path);
  // `phone` serves as the options of `fetch` too, which takes the headers from it. The next line
  // shows that the address alone opens nothing.
  expect((await fetch(phone.uri, phone)).headers.get('content-type')).toBe('video/mp4');
  expect((await fetch(phone.uri)).ok).toBe(false);
  // No moment was made of this file, so being in the same room does not open it for Noor.
  await expect(noor.momentSource(path)).rejects.toThrow('can’t be opened');
  const hers = `${room}/${noor.id}/${crypto.randomUUID()}.mp4`;
  await noor.uploadMomentFile({ ...clip, path: hers });
  const browser = await noor.momentSource(hers);
  // A browser gets an address and no headers, so it has to open by itself, as the next line
  // checks.
  expect(browser).toEqual({ uri: expect.any(String) });
  expect((await fetch(browser.uri)).headers.get('content-type')).toBe('video/mp4');
  await noor.removeMomentFile(hers);

  const empty = fileOf(new Uint8Array());
  await expect(ada.checkMomentFile({ kind: 'photo', uri: empty })).rejects.toThrow("couldn't check this video");
  await expect(ada.uploadMemoryPhoto(room, empty)).rejects.toThrow("couldn't check this photo");
  await ada.removeMomentFile(path);
  expect(await stored()).not.toContain(path);
});

/** Files in the room's folder that no message names, old enough to be orphans. */
async function orphans(...names: string[]): Promise<string[]> {
  const paths = names.map((name) => `${room}/${ada.id}/${name}`);
  for (const path of paths) await ada.supabase.storage.from('media').upload(path, 'x');
  // An upload gets the current time, so its age can only be set in the table.
  await backend.db.query("update storage.objects set created_at = now() - interval '8 days' where name = any ($1)", [
    paths,
  ]);
  return paths;
}

it('spares the files of messages that wait, and purges nothing when it can’t tell', async () => {
  const [clip, still, part, lost] = await orphans('a.mp4', 'a.mp4.thumb.jpg', 'b.jpg', 'c.jpg');
  const outbox = `velmora.outbox.${room}`;
  // JSON that was cut off: it can't be known which files still wait to be sent, so nothing may be
  // removed.
  await ada.storage.write(outbox, '[{"localId":"a"');
  expect(await ada.purgeOrphanMedia()).toBe(false);
  expect(removals).toEqual([]);

  // A waiting message names its file itself or within its parts. The still is named by neither,
  // and is spared because it belongs to the clip.
  await ada.storage.write(outbox, JSON.stringify([{ localId: 'a', path: clip }, { parts: [{ path: part }] }]));
  expect(await ada.purgeOrphanMedia()).toBe(true);
  expect(removals).toEqual([[lost]]);
  expect(await stored()).toEqual(expect.arrayContaining([clip, still, part]));

  await ada.storage.remove(outbox);
  await ada.purgeOrphanMedia();
  expect(await stored()).not.toContain(clip);
  // By now nothing is left to remove, so this purge sends no request: the two are the one for the
  // lost file and the one after the outbox went.
  await ada.purgeOrphanMedia();
  expect(removals).toHaveLength(2);
});

it('removes everything of one’s own, in the room or everywhere, and nothing of others', async () => {
  const theirs = `${room}/${noor.id}/kept.jpg`;
  await noor.supabase.storage.from('media').upload(theirs, 'x');
  // A profile photo lies outside the room's folder, so clearing the room must leave it.
  const elsewhere = await ada.setMyPhoto(photo);
  await orphans('a.jpg', 'b.jpg');
  await ada.purgeMyCircleMedia(room);
  expect(await stored()).toEqual(expect.arrayContaining([elsewhere, theirs]));
  expect(removals.map((paths) => paths.length)).toEqual([2]);
  await ada.purgeMyMedia();
  // The whole storage is compared, so this also covers what earlier tests left of Ada's.
  expect(await stored()).toEqual([theirs]);
});

it('fails in place of trying for ever when the backend removes nothing', async () => {
  await orphans('a.jpg');
  keepsAll = true;
  await expect(ada.purgeMyMedia()).rejects.toThrow('removed none');
  await expect(ada.purgeMyCircleMedia(room)).rejects.toThrow('removed none');
  // One request for each purge: an answer that lists nothing as removed ends it, where asking
  // again would find the same file for ever.
  expect(removals).toHaveLength(2);
});
