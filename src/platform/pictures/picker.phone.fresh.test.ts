import { beforeEach, expect, it, vi } from 'vitest';
import { isRestartHeld } from '@/restartHold';
import { picker } from './picker.ts';

/**
 * vi.mock is lifted above the imports, so what its factories read must be lifted as well.
 */
const phone = vi.hoisted(() => ({
  pending: null as object | null,
  choose: (_result: object) => {},
  files: [] as { uri: string; modificationTime: number; size: number }[],
}));
vi.mock('../device/device', () => ({ device: {} }));
vi.mock('expo-image-picker', () => ({
  getPendingResultAsync: async () => phone.pending,
  // The window stays open until a test calls choose, which is then the resolve of this promise.
  launchImageLibraryAsync: () => new Promise((resolve) => (phone.choose = resolve)),
}));
vi.mock('expo-file-system', () => {
  class Directory {
    exists = true;
    list = () => phone.files;
  }
  return { Directory, Paths: { cache: 'file:///cache' } };
});

beforeEach(() => {
  phone.files = [
    { uri: 'file:///old.jpg', modificationTime: 90, size: 5 },
    { uri: 'file:///photo.jpg', modificationTime: 120, size: 5 },
    { uri: 'file:///clip.mp4', modificationTime: 130, size: 5 },
    { uri: 'file:///given-up.jpg', modificationTime: 140, size: 0 },
  ];
});

it('finds what the camera wrote when the phone ended the app behind it, though the library knows nothing', async () => {
  expect(await picker.interrupted()).toEqual([]);
  // After 100 come the photo at 120, the clip at 130 and an empty file at 140. The empty one
  // doesn't count, so the clip is the newest.
  expect(await picker.interrupted(100)).toEqual([{ kind: 'video', uri: 'file:///clip.mp4' }]);
  expect(await picker.interrupted(135)).toEqual([]);
  phone.pending = { assets: [{ type: 'image', uri: 'file:///told.jpg', width: 2, height: 1 }] };
  expect(await picker.interrupted(100)).toMatchObject([{ kind: 'photo', uri: 'file:///told.jpg' }]);
});

it('keeps the app from restarting behind the phone’s own window', async () => {
  const picked = picker.fromLibrary({ kinds: ['photo'] });
  // The library is imported first, so the window opens a little later. Before that, choose would
  // still do nothing.
  await vi.waitFor(() => expect(isRestartHeld()).toBe(true));
  phone.choose({ canceled: true, assets: null });
  expect(await picked).toEqual({ status: 'cancelled' });
  expect(isRestartHeld()).toBe(false);
});
