/*
 * Runs captures against a real local backend, with only permission, battery and location faked,
 * and reads the rows that the rooms were given. Ada does the capturing in two rooms, and Noor
 * serves as the next person on the same phone. Two hooks reach into a running capture:
 * `phone.placeAt` acts before the write, and `onWritten` acts between the backend's answer and the
 * app hearing of it. Rows and Ada's stored beacon are wiped before each test, but layers, pauses
 * and sessions are not, so tests that change those put them back.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { Fix, Place } from '@/platform/place/location.types';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

/** A phone that reads what the test has written into it. */
const phone = vi.hoisted(() => ({
  mayLocate: true,
  fix: null as Fix | null,
  /** What it finds when it measures. */
  measured: null as Fix | null,
  battery: null as number | null,
  /** Fails behind other apps. */
  placeAt: async (): Promise<Place | null> => null,
}));
vi.mock('@/platform/device/permissions', () => ({ permissions: { read: async () => ({ granted: phone.mayLocate }) } }));
vi.mock('@/platform/device/battery', () => ({ battery: { level: async () => phone.battery } }));
vi.mock('@/platform/place/location', () => ({
  location: {
    // Keeps to the age limit it is given, so a fix that is too old for the caller is not found
    // here.
    lastKnown: async (maxAge: number) => (phone.fix && Date.now() - phone.fix.at <= maxAge ? phone.fix : null),
    current: async () => phone.measured,
    // Looked up at each call, so a test can put another function in its place, even during a
    // capture.
    placeAt: () => phone.placeAt(),
  },
}));

const named = (district: string) => async () => ({ district, city: 'Berlin', subregion: null, region: null });
/**
 * The longitude stays the same, so the latitude alone decides how far apart two fixes are.
 */
const fixAt = (latitude: number, secondsAgo: number, speed: number | null = 0): Fix => ({
  latitude,
  longitude: 13.4,
  at: Date.now() - secondsAgo * 1000,
  accuracy: 10,
  speed,
  heading: null,
});

/**
 * A function, so that nothing is loaded before `arrive` asks for it on behalf of a person.
 */
const modules = async () => ({
  ...(await import('./capture')),
  ...(await import('./lastBeacon')),
  ...(await import('./lightCalls')),
  ...(await import('@/backend/data/owner')),
  ...(await import('@/platform/kept/storage')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('@/rooms/sharing')),
});

let backend: Backend;
let ada: Person<typeof modules>;
let noor: typeof ada;
let near: string;
let far: string;
/** How far the backend's clock seems to be ahead, in ms. */
let ahead = 0;
/** Runs once the backend has taken a beacon, before the app hears of it. */
let onWritten = async () => {};

beforeAll(async () => {
  backend = await startBackend();
  const { fetch } = globalThis;
  // Passes every request on to the real `fetch` and steps in at two points only: after a beacon
  // was posted, and in the answer that carries the backend's time.
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
    const answer = await fetch(to, init);
    if (init?.method === 'POST' && String(to).includes('/beacons')) await onWritten();
    if (ahead === 0 || !String(to).endsWith('/my_dark')) return answer;
    const [pause] = (await answer.json()) as { server_now: string }[];
    // Only the reported time is moved; the backend's own clock and the rest of the answer stay as
    // they are.
    return Response.json([{ ...pause, server_now: new Date(Date.now() + ahead).toISOString() }]);
  });
  noor = await arrive(backend, 'Noor', modules);
  ada = await arrive(backend, 'Ada', modules);
  // The exact place is not among these, so tests that need it switch it on for one room.
  const all = { place: true, glow: true, activity: true, battery: true };
  near = (await ada.createRoom('Near', 'friends', all)).id;
  far = (await ada.createRoom('Far', 'friends', all)).id;
});
beforeEach(async () => {
  Object.assign(phone, { mayLocate: true, fix: null, measured: null, battery: null, placeAt: named('Mitte') });
  onWritten = async () => {};
  ahead = 0;
  await backend.db.query('delete from beacons');
  // Needed as well as the delete: a beacon that the phone still remembers would make the same
  // place count as told.
  await ada.forgetBeacon();
});
afterAll(async () => {
  // The question mark covers a setup that failed before both people had arrived.
  for (const person of [ada, noor]) await person?.leave();
  vi.unstubAllGlobals();
  await backend.close();
});

/** What a room was told. */
async function told(room: string) {
  const sql = 'select b.* from beacons b join memberships m on m.id = member_id where constellation_id = $1';
  const { rows } = await backend.db.query<Record<string, unknown>>(sql, [room]);
  // Undefined when nothing was written for the room, which some tests check for.
  return rows[0];
}

it('tells every room the neighbourhood and the battery, and nothing twice', async () => {
  // There is neither a fix nor a battery level yet, so there is nothing to tell.
  expect(await ada.captureBeacon()).toBe('unchanged');
  // The level is a fraction that is told as a whole percentage: 0.555 becomes 56.
  Object.assign(phone, { fix: fixAt(52.52, 60), battery: 0.555 });
  expect(await ada.captureBeacon()).toBe('written');
  for (const room of [near, far]) {
    expect(await told(room)).toMatchObject({
      place_label: 'Mitte',
      geohash6: 'u33dbb',
      battery_pct: 56,
      exact_lat: null,
    });
  }
  expect(await ada.captureBeacon()).toBe('unchanged');
  // Force writes even though place and battery are the same as a moment ago.
  expect(await ada.captureBeacon({ force: true })).toBe('written');
});

it('leaves the place and its time as they were when the phone may not say where it is, or has only an older fix', async () => {
  Object.assign(phone, { fix: fixAt(52.52, 60), battery: 0.5 });
  await ada.captureBeacon();
  const before = await told(near);
  Object.assign(phone, { mayLocate: false, battery: 0.4 });
  expect(await ada.captureBeacon()).toBe('written');
  // Columns without news are left out of the write, so the row keeps its place and its
  // `captured_at`.
  expect(await told(near)).toEqual({ ...before, battery_pct: 40 });
  // This fix is 90 s old and the one already told was 60 s old, so it would take the user back to
  // where they were earlier.
  Object.assign(phone, { mayLocate: true, fix: fixAt(48, 90), battery: 0.3 });
  expect(await ada.captureBeacon()).toBe('written');
  expect(await told(near)).toEqual({ ...before, battery_pct: 30 });
  // A null fix means that the phone brought no place, and the battery is still at 30.
  expect(await ada.captureBeacon({ fix: null })).toBe('unchanged');
});

it('keeps the name of a place while the phone can name none, until it has left it', async () => {
  phone.fix = fixAt(52.52, 60);
  await ada.captureBeacon();
  phone.placeAt = () => Promise.reject(new Error('not in front'));
  // Forced, as the unchanged cell alone might not lead to a write; the row is written again and
  // the name has to survive it.
  await ada.captureBeacon({ force: true });
  expect(await told(near)).toMatchObject({ place_label: 'Mitte' });
  await ada.captureBeacon({ fix: fixAt(48, 0) });
  // In another cell the old name would be wrong, so no name is told rather than "Mitte".
  expect(await told(near)).toMatchObject({ place_label: null, geohash6: 'u2990f' });
});

it('tells the exact place only where it is shared, and how the user moves', async () => {
  await ada.setMyLayer(near, 'exact', true);
  await ada.captureBeacon({ fix: fixAt(52.52, 400, 1.5) });
  expect(await told(near)).toMatchObject({ exact_lat: 52.52, exact_motion: 'walking', exact_speed_mps: 1.5 });
  expect(await told(far)).toMatchObject({ exact_lat: null, exact_motion: null });
  expect(ada.lastExactHint()).toEqual({ sharing: true, motion: 'walking' });
  await ada.captureBeacon({ fix: fixAt(52.52, 60, null) });
  expect(ada.lastExactHint().motion).toBe('walking'); // nothing says that they have stopped
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0, 0) })).toBe('written');
  expect(await told(near)).toMatchObject({ exact_motion: 'still' });

  // Switched off while a capture is under way.
  phone.placeAt = async () => {
    await ada.setMyLayer(near, 'exact', false);
    return null;
  };
  // The capture begins with the exact place allowed and loses that while the place is being named,
  // so the write has to go by the newer choice.
  await ada.captureBeacon({ fix: fixAt(52.53, 0), force: true });
  expect(await told(near)).toMatchObject({ exact_lat: null, exact_at: null });
});

it('writes nothing for somebody who pauses, even between the question and the write', async () => {
  phone.placeAt = async () => {
    await ada.lightCalls.goDark(new Date(Date.now() + 60_000), []);
    return null;
  };
  // The first capture is caught by a pause that starts halfway through it; the next begins when
  // the user is already dark.
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0) })).toBe('dark');
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0) })).toBe('dark');
  expect(await told(near)).toBeUndefined();
  ada.setOwner(ada.id);
  await ada.lightCalls.readPause(); // which the next capture would go by
  await ada.lightCalls.relight();
  phone.placeAt = named('Mitte');
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0) })).toBe('written');
});

it('tells nobody where the phone was before the user shared again', async () => {
  phone.fix = fixAt(48, 60);
  // The pause ended 30 s ago and the fix is 60 s old, so it shows where the user was while they
  // were dark.
  await ada.notePause(new Date(Date.now() - 30_000));
  expect(await ada.captureBeacon({ force: true })).toBe('unchanged');
  // Handing the fix over directly does not get round the rule, nor does force.
  expect(await ada.captureBeacon({ force: true, fix: phone.fix })).toBe('unchanged');
  phone.fix = fixAt(52.52, 10);
  expect(await ada.captureBeacon({ force: true })).toBe('written');
  expect(await told(near)).toMatchObject({ geohash6: 'u33dbb' });
  await ada.forgetBeacon();
  await ada.notePause(new Date(Date.now() + 60_000)); // and was lifted before that
  // The backend knows of no pause here, so the answer is not "dark"; the fix is held back because
  // it is older than the noted end.
  expect(await ada.captureBeacon({ force: true })).toBe('unchanged');
});

it('tells the battery while the phone still looks for its place, and the place once it is found', async () => {
  // Replaced as soon as the promise below is made, since its executor runs at once.
  let found: (fix: Fix) => void = () => {};
  // Only the timers are faked: the age of a fix still goes by the real `Date`, and time keeps
  // running so that requests can finish.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true, advanceTimeDelta: 200 });
  try {
    Object.assign(phone, { battery: 0.5, measured: new Promise<Fix>((resolve) => (found = resolve)) });
    // Not awaited yet, because it waits for a timer that only the polling below moves on.
    const outcome = ada.captureBeacon({ force: true });
    // Each try moves the timers on by a second and then looks, until the row with the battery is
    // there.
    await expect.poll(async () => (await vi.advanceTimersByTimeAsync(1_000), told(near))).toBeDefined();
    expect(await outcome).toBe('written');
  } finally {
    vi.useRealTimers();
  }
  expect(await told(near)).toMatchObject({ battery_pct: 50, geohash6: null });
  found(fixAt(52.52, 0));
  // The place arrives in a second write after the capture has already answered, and the battery
  // from the first one stays.
  await expect.poll(() => told(near)).toMatchObject({ battery_pct: 50, geohash6: 'u33dbb' });
  // The phone notes it a moment later, which would otherwise be in the next test.
  await expect.poll(async () => (await ada.readLastBeacon())?.cell).toBeTruthy();
});

it('keeps a place that it knows well when the next is told roughly, and works no way out between the two', async () => {
  const rough = (latitude: number): Fix => ({ ...fixAt(latitude, 0, null), accuracy: 5_000 });
  await ada.setMyLayer(near, 'exact', true);
  await ada.captureBeacon({ fix: fixAt(52.52, 60) });
  // From 52.52 to 52.83 is about 34 km, yet a fix that is good to 10 m and a minute old is kept
  // over one good to 5 km.
  await ada.captureBeacon({ fix: rough(52.83), force: true });
  expect(await told(near)).toMatchObject({ geohash6: 'u33dbb', exact_lat: 52.52, exact_motion: 'still' });
  await ada.forgetBeacon();
  await ada.captureBeacon({ fix: rough(52.52) }); // where only that is allowed
  await ada.captureBeacon({ fix: rough(52.83) });
  // With no better place known the rough one is told. Its 34 km in a moment would give an absurd
  // speed, so the motion stays unknown.
  expect(await told(near)).toMatchObject({ exact_lat: 52.83, exact_motion: null });
  // Layers outlive a test, and later ones expect the exact place to be off.
  await ada.setMyLayer(near, 'exact', false);
});

it('tells from when a place is by the backend’s clock', async () => {
  ahead = -3_600_000;
  const { at } = (phone.fix = fixAt(52.52, 60));
  await ada.captureBeacon();
  const toldAt = Date.parse(String((await told(near))?.captured_at));
  // The backend seems an hour behind, so a fix from 11:00 on the phone is told as 10:00. The
  // second allows for small differences between the clocks.
  expect(Math.abs(toldAt - (at + ahead))).toBeLessThan(1_000);
  // What was told is compared by the phone's own time, so the shift does not make the same fix
  // look new.
  expect(await ada.captureBeacon()).toBe('unchanged');
  phone.fix = fixAt(48, 0);
  expect(await ada.captureBeacon()).toBe('written');
  await ada.forgetBeacon(); // another phone of hers, which has seen less
  // With its memory gone the phone can't tell that this fix is ten minutes old news; the newer row
  // at the backend has to win.
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 600) })).toBe('unchanged');
  expect(await told(near)).toMatchObject({ geohash6: 'u2990f' });
});

it('is not held up by a place from a time that is still to come', async () => {
  // A point in time an hour from now, and not the clock difference of the same name that the other
  // tests set.
  const ahead = Date.now() + 3_600_000;
  const last = { cell: 'u33dbb', label: 'Mitte', battery: null, at: ahead, placeAt: ahead };
  await ada.storage.write('velmora.beacon.last', JSON.stringify(last));
  expect(await ada.captureBeacon({ fix: fixAt(48, 0) })).toBe('written');
  expect(await told(near)).toMatchObject({ geohash6: 'u2990f' });
  // Cut-off JSON counts as nothing remembered: the capture does not fail, and the place that was
  // just told is written again.
  await ada.storage.write('velmora.beacon.last', '{"cell":');
  expect(await ada.captureBeacon({ fix: fixAt(48, 0) })).toBe('written');
});

it('stores nothing of one person for the next', async () => {
  const { data: next } = await noor.supabase.auth.getSession();
  const { data: own } = await ada.supabase.auth.getSession();
  const { setSession } = ada.supabase.auth;
  const signIn = async ({ session }: typeof next) => {
    // `setSession` was taken off its object above, so it is called with that object as `this`.
    if (session) await setSession.call(ada.supabase.auth, session);
  };
  // Noor takes over after the backend has accepted Ada's beacon and before the app has stored it,
  // when a note of it would land with the wrong person.
  onWritten = () => signIn(next);
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0) })).toBe('written');
  expect(await ada.storage.keys('velmora.beacon.')).toEqual([]);
  // Noor belongs to no room, so this also shows that the capture now runs as her.
  expect(await ada.captureBeacon({ fix: fixAt(52.52, 0) })).toBe('no-circle');
  // Ada's session is put back, so that the cleanup at the end runs as her again.
  await signIn(own);
});
