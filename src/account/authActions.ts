/*
 * Carries out what a screen asks for through the backend's auth client and answers with an
 * `AuthResult`, so that a refusal comes back as a value. A sign-in never sets the session here:
 * the client tells the account session of it, and `arrive` waits until that has taken the person
 * up. Who is signed in is read from the account's state at the moment of each call. Sign-out and
 * recovery are handed to the account as callbacks, because it decides what has to happen before
 * and after them.
 */
import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { isTaken } from '@/backend/data/missing';
import { abandonThisPhone, forgetThisPhone } from '@/backend/push/registration';
import { googleSignIn } from '@/platform/device/googleSignIn';
import { forgetModes } from '@/rooms/watchModes';
import { loadSetup, readAccount } from './accountRead';
import type { createAccountSession } from './accountSession';
import type { AuthContextValue, AuthResult } from './AuthContext';
import { NO_EMAIL, profileSentences, UNFINISHED, WRONG_PASSWORD } from './authSentences';
import { statusOf } from './authState';
import { takeCaptchaToken } from './captcha';
import { sayFarewells } from './farewells';
import { signInWithGoogle } from './googleAccount';
import { MAX_NAME } from './profileName';
import { finishRecovery } from './recovery';
import { guardSentence, parseGuard } from './signInGuard';
import { normalEmail, setupStep } from './signInRules';
import { sitePage } from './site';

type Actions = Omit<AuthContextValue, 'status' | 'session' | 'profile'>;

const DONE: AuthResult = { ok: true };
/**
 * Drops spaces within the code as well as around it: " 123 456" becomes "123456".
 */
const withoutSpace = (code: string) => code.replace(/\s/g, '');

/** What the screens ask of the backend to sign people up, in and out. */
export function createAuthActions(account: ReturnType<typeof createAccountSession>): Actions {
  const { auth } = supabase;
  // Undefined while nobody is held, which includes the time between the service's yes and the end
  // of the take-up.
  const me = () => account.state.get().session?.user;

  const sendCode = async (email: string, shouldCreateUser: boolean) => {
    const options = { shouldCreateUser, captchaToken: takeCaptchaToken() };
    return resultOf(await auth.signInWithOtp({ email, options }));
  };

  /** The service's yes is only half the way. Until the account is read, its screen would take a second press. */
  const arrive = async (result: AuthResult) => {
    // A refusal returns at once. An account that could not be read doesn't turn the yes into a no.
    if (result.ok) await account.arrival();
    return result;
  };

  const verifyCode = async (email: string, code: string): Promise<AuthResult> => {
    const { data, error } = await auth.verifyOtp({ email, token: withoutSpace(code), type: 'email' });
    if (error) return refusalOf(error);
    return arrive(data.session?.user ? DONE : { ok: false, message: UNFINISHED });
  };

  /** The answer to an earlier save may have been lost. The service refuses the same password from then on. */
  const hasPasswordNow = async (userId: string) => {
    // A read that fails counts as no, so the caller keeps the service's refusal.
    const found = await readAccount(userId).catch(() => null);
    if (!found || setupStep(found.setup)) return false;
    account.hold(userId, found);
    return true;
  };

  return {
    sendSignUpCode: settling((email) => sendCode(normalEmail(email), true)),
    verifySignUpCode: settling((email, code) => verifyCode(normalEmail(email), code)),

    sendMyCode: settling(async () => {
      const email = me()?.email;
      if (!email) return { ok: false, message: NO_EMAIL };
      const result = await sendCode(email, false);
      return result.ok ? { ok: true, email } : result;
    }),

    verifyMyCode: settling(async (code) => {
      const email = me()?.email;
      // Read anew, not passed in from `sendMyCode`: the code is checked against the address of
      // whoever is held now.
      return email ? verifyCode(email, code) : { ok: false, message: NO_EMAIL };
    }),

    setNewPassword: settling(async (password) => {
      const userId = me()?.id;
      // Asked before the update, whose event may already change the state. Without this condition,
      // somebody who has long had a password would be told that a refused change had worked, since
      // `hasPasswordNow` is true for them anyway.
      const isFirst = statusOf(account.state.get()) === 'needs-password';
      const result = resultOf(await auth.updateUser({ password }));
      if (result.ok) await account.refresh();
      else if (userId && isFirst && (await hasPasswordNow(userId))) return DONE;
      return result;
    }),

    signInWithPassword: settling(async (address, password) => {
      const email = normalEmail(address);
      // Three ways on from here: a guard with a sentence is final, 'wrong' is an ordinary refusal,
      // and any other answer, null included, leaves the decision to the service.
      const guard = await askGuard(email, password);
      const sentence = guard && guardSentence(guard);
      if (sentence) return { ok: false, message: sentence, final: true };
      if (guard?.result === 'wrong') return { ok: false, message: WRONG_PASSWORD };
      // Taken only now, so a password that the guard turns down costs no captcha token.
      const options = { captchaToken: takeCaptchaToken() };
      const { data, error } = await auth.signInWithPassword({ email, password, options });
      if (error) return { ok: false, message: error.message };
      return arrive(data.session?.user ? DONE : { ok: false, message: UNFINISHED });
    }),

    requestPasswordReset: settling(async (email) => {
      const options = { redirectTo: sitePage('/reset'), captchaToken: takeCaptchaToken() };
      return resultOf(await auth.resetPasswordForEmail(normalEmail(email), options));
    }),

    async resetPasswordWithCode(email, code, password) {
      // Settled on its own, so that a connection that breaks here is still answered with the stage
      // 'code'.
      const verify = settling(async () =>
        resultOf(await auth.verifyOtp({ email: normalEmail(email), token: withoutSpace(code), type: 'recovery' })),
      );
      const update = async () => {
        await loadSetup(); // which takes the first password that it finds for one that the user didn't choose
        return auth.updateUser({ password });
      };
      const recovered = await account.recover(async () => {
        const verified = await verify();
        if (!verified.ok) return { ...verified, stage: 'code' as const };
        // `leave` doesn't wait for the account's queue, so it may be awaited inside the recovery,
        // which occupies that queue.
        return finishRecovery({ update, signOut: () => account.leave(forgetThisPhone, { keepsPhone: true }) });
      });
      // Has to stay outside `recover`: `arrival` lines up in the same queue and would wait for the
      // very recovery that waits for it.
      return arrive(recovered);
    },

    signInWithGoogle: async () => arrive(await signInWithGoogle()),

    async createProfile(text) {
      const id = me()?.id;
      if (!id) return { ok: false, message: profileSentences.notSignedIn };
      const name = text.trim();
      // Measured after trimming: "  Ann " counts 3, and a name of nothing but spaces counts 0 and
      // is refused. An emoji counts at least 2.
      if (name.length < 1 || name.length > MAX_NAME) return { ok: false, message: profileSentences.badName };
      try {
        await ask(supabase.from('profiles').insert({ id, display_name: name }));
      } catch (error) {
        // A row that is there already isn't a failure. If the answer to a first press was lost,
        // the second gets this far, and the read below fetches what the backend holds.
        if (!isTaken(error)) {
          console.error('[velmora] profile write failed:', error instanceof Error ? error.message : error);
          return { ok: false, message: profileSentences.notSaved };
        }
      }
      try {
        // Read here and not through `refresh`, so that a failure reaches the user. The row stays
        // written, and another press comes through the branch above.
        account.hold(id, await readAccount(id));
        return DONE;
      } catch (error) {
        report(error, 'auth.profile.reload');
        return { ok: false, message: profileSentences.notSaved };
      }
    },

    signOut: ({ accountGone = false, keepsPhone } = {}) =>
      account.leave(
        async () => {
          forgetModes();
          const pushes = accountGone ? abandonThisPhone() : forgetThisPhone();
          // Runs while the session still holds, and shares the one time limit that `leave` sets. A
          // failure at Google is swallowed; one of the other two reaches the caller, but only
          // after the sign-out.
          await Promise.all([pushes, googleSignIn.signOut().catch(() => {}), sayFarewells()]);
        },
        { keepsPhone },
      ),

    refreshProfile: account.refresh,
  };
}

/** No answer counts as none: the server refuses a locked address whatever the app does. */
async function askGuard(email: string, password: string) {
  try {
    const { data, error } = await supabase.functions.invoke('sign-in', { body: { email, password } });
    return error ? null : parseGuard(data);
  } catch {
    return null;
  }
}

type Refusal = { message: string; status?: number };

const refusalOf = ({ message, status }: Refusal): AuthResult => ({ ok: false, message, status });
const resultOf = ({ error }: { error: Refusal | null }): AuthResult => (error ? refusalOf(error) : DONE);

/** An action that never throws: a broken connection is a refusal like any other, and the screen is free again. */
function settling<Args extends string[]>(action: (...args: Args) => Promise<AuthResult>) {
  return async (...args: Args): Promise<AuthResult> => {
    try {
      return await action(...args);
    } catch (error) {
      // A `status` on the thrown error is kept, since `refusalOf` picks it up where there is one.
      // Anything thrown that isn't an `Error` becomes the message as text.
      return error instanceof Error ? refusalOf(error) : { ok: false, message: String(error) };
    }
  };
}
