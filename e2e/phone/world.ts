import { expect, test } from 'vitest';
import { startBackend } from '../../local/backend';
import { loadNativeSide, openApp, type Phone } from './fake/phone';
import type { Device } from './fake/device';
import { configFor, PASSWORD, signIn } from './signIn';

export { PASSWORD, signIn };

/**
 * A test of the app on a phone, as a release runs there:
 *
 *     it('greets', async ({ open }) => {
 *       await open().see('Hi, welcome to');
 *
 * Every file has a `backend` of its own, with the sample people. The test fails when the app threw or reported anything.
 */
export const it = test
  .extend('backend', { scope: 'file' }, async ({}, { onCleanup }) => {
    const backend = await startBackend({ seed: true });
    onCleanup(backend.close);
    return backend;
  })
  .extend('native', { scope: 'file' }, loadNativeSide)
  .extend('open', async ({ backend, native }, { onCleanup }) => {
    const config = configFor(backend);
    const phones: Phone[] = [];
    onCleanup(() => {
      for (const phone of phones) phone.end();
      expect(phones.flatMap(({ faults }) => faults.map(({ message, trail }) => [message, ...trail]))).toEqual([]);
    });
    return (device?: Device, hasScreen?: boolean) => {
      const phone = openApp(native, config, { device, hasScreen });
      phones.push(phone);
      return phone;
    };
  });
