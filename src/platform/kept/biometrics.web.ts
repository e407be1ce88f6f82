import type { Biometrics } from './biometrics.types';

const passkeyKey = 'velmora.browserPasskey';
const random = () => crypto.getRandomValues(new Uint8Array(32));

/**
 * The machine's own check of a finger, a face or its PIN, by way of a passkey that is used for nothing else. The first
 * check makes the passkey, which asks for the same proof.
 */
export const biometrics: Biometrics = {
  isReady: async () => (await globalThis.PublicKeyCredential?.isUserVerifyingPlatformAuthenticatorAvailable()) ?? false,
  async confirm({ message }) {
    try {
      const known = localStorage.getItem(passkeyKey);
      if (known) await prove(known);
      else localStorage.setItem(passkeyKey, await makePasskey(message));
      return 'confirmed';
    } catch (error) {
      return error instanceof DOMException && error.name === 'NotAllowedError' ? 'cancelled' : 'failed';
    }
  },
};

async function prove(id: string) {
  await navigator.credentials.get({
    publicKey: {
      challenge: random(),
      userVerification: 'required',
      allowCredentials: [{ type: 'public-key', id: Uint8Array.from(atob(id), (byte) => byte.charCodeAt(0)) }],
    },
  });
}

async function makePasskey(displayName: string): Promise<string> {
  const made = await navigator.credentials.create({
    publicKey: {
      challenge: random(),
      rp: { name: 'Velmora' },
      user: { id: random(), name: 'Velmora', displayName },
      pubKeyCredParams: [
        { type: 'public-key', alg: -7 },
        { type: 'public-key', alg: -257 },
      ],
      authenticatorSelection: { authenticatorAttachment: 'platform', userVerification: 'required' },
    },
  });
  return btoa(String.fromCharCode(...new Uint8Array((made as PublicKeyCredential).rawId)));
}
