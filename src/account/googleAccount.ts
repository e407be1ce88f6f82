/*
 * Signs a user in with Google in two stages: the device's account chooser yields an ID token,
 * which Supabase then exchanges for a session. Both stages end in an AuthResult, so callers get
 * failures as values with a message to show.
 */
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { config } from '@/platform/device/config';
import { googleSignIn } from '@/platform/device/googleSignIn';
import type { AuthResult } from './AuthContext';
import { takeCaptchaToken } from './captcha';
import { googleSentences as say, UNFINISHED } from './authSentences';

const refused = (message: string): AuthResult => ({ ok: false, message, cancelled: false });

/** Lets the user choose a Google account and signs them in with it. Every failure says whether they backed out. */
export async function signInWithGoogle(): Promise<AuthResult> {
  if (!config.googleWebClientId) return refused(say.notConfigured);
  try {
    const answer = await googleSignIn.signIn(config.googleWebClientId);
    switch (answer.status) {
      case 'signedIn':
        // The await keeps a rejection inside this try; without it the promise would be returned
        // and the catch below would never see it.
        return await signInWithToken(answer.idToken);
      case 'cancelled':
        // Backing out carries no message and isn't reported, since nothing went wrong.
        return { ok: false, message: '', cancelled: true };
      case 'unavailable':
        return refused(say.unavailable);
      case 'noToken':
        return refused(say.noToken);
      case 'notSetUp':
        report(answer.error, 'auth.google.developerError');
        return refused(say.notSetUp);
    }
  } catch (error) {
    report(error, 'auth.google');
    return refused(error instanceof Error ? error.message : say.failed);
  }
}

async function signInWithToken(token: string): Promise<AuthResult> {
  const { data, error } = await supabase.auth.signInWithIdToken({
    provider: 'google',
    token,
    options: { captchaToken: takeCaptchaToken() },
  });
  // Supabase hands back auth errors in the result, so they need their own check besides the catch.
  if (error) {
    report(error, 'auth.google.idToken');
    return refused(error.message);
  }
  // An answer without an error may still hold no session, and that doesn't count as signed in.
  return data.session?.user ? { ok: true } : refused(UNFINISHED);
}
