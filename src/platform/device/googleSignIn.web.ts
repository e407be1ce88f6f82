import type { GoogleAnswer, GoogleSignIn } from './googleSignIn.types';

/** Google's own script for signing in to pages, as far as it is used here. */
type GoogleIdentity = {
  initialize(options: {
    client_id: string;
    use_fedcm_for_prompt: boolean;
    callback(answer: { credential?: string }): void;
  }): void;
  prompt(
    listener: (moment: {
      /** Missing where the browser itself shows the accounts. */
      isNotDisplayed?(): boolean;
      isSkippedMoment(): boolean;
      isDismissedMoment(): boolean;
      getDismissedReason(): string;
    }) => void,
  ): void;
  disableAutoSelect(): void;
};

const scriptAddress = 'https://accounts.google.com/gsi/client';

const loaded = (): GoogleIdentity | undefined =>
  (globalThis as { google?: { accounts?: { id?: GoogleIdentity } } }).google?.accounts?.id;

/** The script loads with the first sign-in. The browser shows the accounts, so no other window has to open. */
export const googleSignIn: GoogleSignIn = {
  async signIn(webClientId) {
    const google = loaded() ?? (await load());
    if (!google) return { status: 'unavailable' };
    google.disableAutoSelect();
    return new Promise<GoogleAnswer>((resolve) => {
      google.initialize({
        client_id: webClientId,
        use_fedcm_for_prompt: true,
        callback: ({ credential }) =>
          resolve(credential ? { status: 'signedIn', idToken: credential } : { status: 'noToken' }),
      });
      google.prompt((moment) => {
        if (moment.isNotDisplayed?.()) return resolve({ status: 'unavailable' });
        // A success puts the accounts away as well, before or after it calls back.
        const isOver = moment.isSkippedMoment() || moment.isDismissedMoment();
        if (isOver && moment.getDismissedReason() !== 'credential_returned') resolve({ status: 'cancelled' });
      });
    });
  },
  signOut: async () => loaded()?.disableAutoSelect(),
};

async function load(): Promise<GoogleIdentity | undefined> {
  const script = Object.assign(document.createElement('script'), { src: scriptAddress, async: true });
  await new Promise((resolve) => {
    script.addEventListener('load', resolve);
    script.addEventListener('error', resolve);
    document.head.append(script);
  });
  if (!loaded()) script.remove(); // so that the next try loads it afresh
  return loaded();
}
