/*
 * Checks that a failed request for the push token isn't kept: the next call asks again.
 */
import { expect, it, vi } from 'vitest';
import { notifications } from './notifications.ts';

/**
 * Hoisted because `vi.mock` runs before the imports, and its factory needs `ask`.
 */
const ask = vi.hoisted(() => vi.fn<() => Promise<string>>());

vi.mock('./nativeModule', () => ({ findNativeModule: () => ({ getDevicePushTokenAsync: ask }) }));

it('gets the address at a later try, after the push service could not be reached', async () => {
  ask.mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce('token');
  await expect(notifications.pushToken()).rejects.toThrow('offline');
  expect(await notifications.pushToken()).toBe('token');
});
