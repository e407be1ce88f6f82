import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./ledgerData')),
  ...(await import('../roomsData')),
  ...(await import('../sharing')),
  ...(await import('@/backend/media/storedFiles')),
  ...(await import('@/backend/media/personPhotos')),
}));

/** What the backend refuses just now, by the end of its address. */
let refused: RegExp | null = null;

const { fetch } = globalThis;
vi.stubGlobal('fetch', (...[to, init]: Parameters<typeof fetch>) =>
  refused?.test(String(to)) ? Promise.resolve(Response.json({}, { status: 500 })) : fetch(to, init),
);

it('shows what each member shares, with what could not be read left open', async ({ backend, ada, noor }) => {
  const consent = { place: true, glow: true, activity: false, battery: false };
  const { id: room } = await ada.createRoom('Home', 'friends', consent);
  await backend.db.query('select private.enter_room($1, $2, false, true, true, false)', [room, noor.id]);
  const path = `${noor.id}/1.jpg`;
  await noor.storeFile('avatars', path, Uint8Array.of(0xff, 0xd8, 0xff, 0xd9), 'image/jpeg');
  await noor.supabase.from('profiles').update({ photo_path: path }).eq('id', noor.id);

  const first = await ada.readEntries(room);
  expect(first.entries.map(({ photoUri }) => photoUri)).toEqual([null, null]);
  const shown = await first.withPhotos;
  expect(shown).toMatchObject([
    { displayName: 'Ada', userId: ada.id, isSelf: true, photoUri: null, exact: null },
    { displayName: 'Noor', userId: noor.id, isSelf: false, shares: { place: false, glow: true }, batteryMode: 'never' },
  ]);
  const photo = shown?.[1]?.photoUri;
  expect(photo).toContain(path);

  vi.spyOn(console, 'error').mockImplementation(() => {});
  refused = /\/(profiles|memberships|constellation_exact)\b/;
  const {
    entries: [, again],
    withPhotos,
  } = await ada.readEntries(room);
  expect(await withPhotos).toBeFalsy();
  expect(again).toMatchObject({ displayName: 'Noor', photoUri: photo, shares: null });
  expect([again?.exact, again?.batteryMode]).toEqual([undefined, undefined]);
  refused = /constellation_people/;
  await expect(ada.readEntries(room)).rejects.toMatchObject({ status: 500 });
  refused = null;
});

it('takes a photo away once somebody shows it in no common room any more', async ({ backend, ada, noor }) => {
  const consent = { place: true, glow: true, activity: true, battery: true };
  const [{ id: home }, { id: away }] = [
    await ada.createRoom('Home', 'friends', consent),
    await ada.createRoom('Away', 'friends', consent),
  ];
  for (const id of [home, away]) {
    await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [id, noor.id]);
  }
  const path = `${noor.id}/2.jpg`;
  await noor.storeFile('avatars', path, Uint8Array.of(0xff, 0xd8, 0xff, 0xd9), 'image/jpeg');
  await noor.supabase.from('profiles').update({ photo_path: path }).eq('id', noor.id);
  const photo = async () => {
    await (
      await ada.readEntries(home)
    ).withPhotos;
    return ada.heldPhotoOf(noor.id);
  };

  expect(await photo()).toContain(path);
  await noor.setMyLayer(home, 'photo', false);
  expect(await photo()).toContain(path);
  for (const { constellationId } of await noor.readMyLayers()) await noor.setMyLayer(constellationId, 'photo', false);
  expect(await photo()).toBeNull();
});
