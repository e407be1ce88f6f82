/*
 * Runs the browser's passkey check against a virtual authenticator. The first confirm finds no
 * passkey noted and makes one, the second proves that one, and the third fails because the
 * authenticator no longer verifies its user.
 */
import { expect, it, onTestFinished } from 'vitest';
import { biometrics } from './biometrics';
import { command } from '../device/browserUnderTest.fake';

it('proves the user to the machine, the first time and again, and not when they fail', async () => {
  await command('WebAuthn.enable', { enableUI: false });
  onTestFinished(async () => {
    // A passkey id left behind would send a later check to a credential that went with this
    // authenticator.
    localStorage.clear();
    await command('WebAuthn.disable'); // or a second try finds the machine taken
  });
  const { authenticatorId } = await command('WebAuthn.addVirtualAuthenticator', {
    options: {
      protocol: 'ctap2',
      transport: 'internal',
      hasUserVerification: true,
      isUserVerified: true,
      hasResidentKey: true,
    },
  });
  const request = { message: 'Open your room', instead: 'Use PIN' };
  expect(await biometrics.isReady()).toBe(true);
  expect(await biometrics.confirm(request)).toBe('confirmed');
  expect(await biometrics.confirm(request)).toBe('confirmed');
  // The passkey stays known, so the next confirm goes through the proof and not through making
  // another.
  await command('WebAuthn.setUserVerified', { authenticatorId, isUserVerified: false });
  expect(await biometrics.confirm(request)).toBe('cancelled');
});
