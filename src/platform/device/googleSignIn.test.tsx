import { afterEach, expect, it, vi } from 'vitest';
import { googleSignIn } from './googleSignIn';
import type { GoogleAnswer } from './googleSignIn.types';

type Moment = {
  /**
   * Left out by the first test, as where the browser itself shows the accounts; signIn must cope
   * without it.
   */
  isNotDisplayed?(): boolean;
  isSkippedMoment(): boolean;
  isDismissedMoment(): boolean;
  getDismissedReason(): string;
};

afterEach(() => vi.unstubAllGlobals());

it.each<[string, string | undefined, GoogleAnswer]>([
  ['an account', 'token', { status: 'signedIn', idToken: 'token' }],
  ['nothing', undefined, { status: 'cancelled' }],
])('answers a user who chooses %s', async (_, credential, expected) => {
  let callback = (_answer: { credential?: string }) => {};
  const id = {
    initialize: (options: { callback: typeof callback }) => (callback = options.callback),
    disableAutoSelect: () => {},
    prompt(tell: (moment: Moment) => void) {
      const reason = credential ? 'credential_returned' : 'cancel_called';
      // The dismissal is told before the credential arrives. With "credential_returned" signIn
      // must keep waiting, for the first answer settles its promise; with "cancel_called" that
      // dismissal is the answer.
      tell({ isSkippedMoment: () => false, isDismissedMoment: () => true, getDismissedReason: () => reason });
      if (credential) callback({ credential });
    },
  };
  vi.stubGlobal('google', { accounts: { id } });
  expect(await googleSignIn.signIn('client')).toEqual(expected);
});

it('says so where the browser shows no accounts', async () => {
  const moment: Moment = {
    isNotDisplayed: () => true,
    isSkippedMoment: () => false,
    isDismissedMoment: () => false,
    getDismissedReason: () => '',
  };
  // Never calls back with a credential, so the answer can come only from the moment.
  const prompt = (tell: (told: Moment) => void) => tell(moment);
  vi.stubGlobal('google', { accounts: { id: { initialize: () => {}, disableAutoSelect: () => {}, prompt } } });
  expect(await googleSignIn.signIn('client')).toEqual({ status: 'unavailable' });
});
