/*
 * Runs the phone's `pushToken` against a mocked build config and native module, whose answers each
 * test sets beforehand.
 */
import { expect, it, vi } from 'vitest';
import { notifications } from './notifications.ts';

/**
 * Vitest lifts `vi.mock` above the imports, so what its factories use has to be lifted too.
 */
const ask = vi.hoisted(() => vi.fn<() => Promise<string>>());
const build = vi.hoisted(() => ({ hasPushes: true }));

vi.mock('../device/config', () => ({ config: build }));
vi.mock('../device/nativeModule', () => ({ findNativeModule: () => ({ getDevicePushTokenAsync: ask }) }));

it('gets the address at a later try, after the push service could not be reached', async () => {
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce('token');
  await expect(notifications.pushToken()).rejects.toThrow('offline');
  expect(await notifications.pushToken()).toBe('token');
});

it('has no address in a build that the push service does not know, and calls that no error', async () => {
  build.hasPushes = false;
  // Asking the phone would throw here, so the null proves that the build is checked first.
  ask.mockRejectedValue(new Error('Did you configure `googleServicesFile`?'));
  expect(await notifications.pushToken()).toBeNull();
});
