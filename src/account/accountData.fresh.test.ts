/*
 * Checks the wipe step by step: in which order it runs, what it leaves, and that it goes on when a
 * step or the store fails. Five steps are mocks whose calls can be compared, while the keys are
 * written to the storage before each test and listed again afterwards.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { files } from '@/platform/files/files';
import { storage } from '@/platform/kept/storage';

/**
 * Hoisted, because the mock factories below need this object and may run before an ordinary
 * constant has its value. Its keys stand in the order in which the wipe has to call them, and the
 * first test relies on that.
 */
const steps = vi.hoisted(() => ({
  cancelAllUploads: vi.fn<() => Promise<void>>(),
  dropAllFiles: vi.fn<() => Promise<void>>(),
  forgetPictures: vi.fn<() => Promise<void>>(),
  wipeLocalCache: vi.fn<() => Promise<void>>(),
  wipeSecretData: vi.fn<() => Promise<void>>(),
}));
vi.mock('@/rooms/localData', () => steps);
vi.mock('@/platform/pictures/movingPicture', () => steps);

const { forgetAccountData, wipeAfterSignOut } = await import('./accountData');
const { recall, remember } = await import('./rememberedFields');
const { clearings } = await import('./leaving');
// A clearing is a loader that resolves to the function to call, so the mock is returned here and
// not run.
clearings.push(async () => steps.wipeSecretData);

/**
 * The last key is named on no list, which shows that whatever is unknown goes too. The owner's key
 * is spared with the phone's own, and goes only in the last step.
 */
const OURS = [
  'velmora.draft.room',
  'velmora.outbox.room',
  'velmora.outbox.moments',
  'velmora.journey.step.noor',
  'velmora.journey.invite',
  'velmora.remember.lastEmail',
  'velmora.account.owner',
  'velmora.somethingNew',
];
const THE_PHONES = [
  'sb-backend-auth-token',
  'velmora.session.endedElsewhere',
  'velmora.push.registeredFor',
  'velmora.crashes',
  'velmora.sounds',
];

beforeEach(async () => {
  vi.restoreAllMocks();
  vi.spyOn(console, 'error').mockReturnValue(); // steps fail that need a page
  // The reset drops a rejection set by an earlier test. Each step must return a promise again,
  // because the wipe calls catch on the result.
  for (const step of Object.values(steps)) step.mockReset().mockResolvedValue();
  for (const key of [...OURS, ...THE_PHONES]) await storage.write(key, 'text');
});

const left = async () => (await storage.keys('')).sort();

it('removes everything but what belongs to the phone, and the owner’s mark last', async () => {
  let mark: string | null = null;
  // This step runs after the texts were removed, so finding the mark here shows that the removal
  // has spared it.
  steps.wipeSecretData.mockImplementation(async () => void (mark = await storage.read('velmora.account.owner')));
  await forgetAccountData();
  expect(mark).toBe('text');
  expect(await left()).toEqual([...THE_PHONES].sort());
  const order = Object.values(steps).map((step) => step.mock.invocationCallOrder[0]);
  expect(order).toEqual([...order].sort());
});

it.each(Object.keys(steps) as (keyof typeof steps)[])('goes on when %s fails, and tells of it', async (failing) => {
  steps[failing].mockRejectedValue(new Error('broken'));
  await forgetAccountData();
  expect(console.error).toHaveBeenCalledWith('[velmora] auth.wipe:', new Error('broken'));
  expect(await left()).toEqual([...THE_PHONES].sort());
  for (const step of Object.values(steps)) expect(step).toHaveBeenCalledOnce();
});

it.each(['keys', 'remove'] as const)('goes on when the store fails at %s', async (failing) => {
  // Only the first call fails, so the last step can still remove the mark. The other keys are not
  // checked, since the failed removal may have left them.
  vi.spyOn(storage, failing).mockRejectedValueOnce(new Error('full'));
  await forgetAccountData();
  for (const step of Object.values(steps)) expect(step).toHaveBeenCalledOnce();
  expect(await storage.read('velmora.account.owner')).toBeNull();
});

it('empties the phone’s cache of all photos, but not of what the app needs itself', async () => {
  const cache = 'file:///data/user/0/app/cache/';
  const [photos, needed] = [
    ['image_cache/', 'http-cache/', 'ImagePicker/', 'moment-copy-1.jpg'],
    ['ExponentAsset-1f.ttf', 'sentry/'],
  ];
  vi.spyOn(files, 'list').mockResolvedValue([...needed, ...photos].map((name) => cache + name));
  // The first removal, of 'image_cache/', fails, and the other three must still be tried. The
  // documents folder comes last because its step follows that of the cache.
  const remove = vi.spyOn(files, 'remove').mockRejectedValueOnce(new Error('in use')).mockResolvedValue();
  await forgetAccountData();
  expect(remove.mock.calls.flat()).toEqual([...photos.map((name) => cache + name), files.documents]);
});

it('spares whoever is signed in by the time it hears of a sign-out', async () => {
  // The mark names the one who left, so it does not speak for a next person; only the stored
  // session does. Once that is removed, the same call wipes.
  await storage.write('velmora.account.owner', 'ada');
  await wipeAfterSignOut('ada');
  expect(await left()).toEqual([...OURS, ...THE_PHONES].sort());
  await storage.remove('sb-backend-auth-token');
  await wipeAfterSignOut('ada');
  expect(await storage.read('velmora.somethingNew')).toBeNull();
});

it('remembers a field trimmed, and forgets an empty one', async () => {
  await remember('givenName', ' Ada ');
  expect(await recall('givenName')).toBe('Ada');
  // Trimmed, this is empty, and the key itself is removed instead of an empty text being stored.
  await remember('givenName', '  ');
  expect(await storage.read('velmora.remember.givenName')).toBeNull();
});
