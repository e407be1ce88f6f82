/*
 * Signs somebody in by password or through Google, and starts the reset for who forgot the
 * password. The address, the Google sign-in and the mailed code belong to the caller, so they can
 * outlast this form; only the password lives here. The requests for signing in and for a code
 * share one useAsking, and Google brings its own busy state and error. Each way is closed while
 * another runs.
 */
import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { type TextInput, View } from 'react-native';
import { WRONG_EMAIL } from '@/backend/client/humanError';
import { GoogleGlyph, ob, ObConsent, ObGlass, ObNote, PrimaryPill, SecondaryPill, TextLink } from '../onboarding';
import { rememberEmail } from '../accountData';
import { useAuth } from '../AuthContext';
import { passwordLongEnough, plausibleEmail } from '../signInRules';
import { FormHead, FormPage } from './FormPage';
import { NO_MATCH, resetSendProblem, signInProblem } from './problems';
import { EmailField, PasswordField } from './signInFields';
import { TurnstileChallenge } from './TurnstileChallenge';
import { useAsking } from './useAsking';
import type { useGoogleDoor } from './useGoogleDoor';
import { useLeave } from './useLeave';
import type { MailedCode } from './useMailedCode';

type Props = {
  email: string;
  onEmail: (email: string) => void;
  google: ReturnType<typeof useGoogleDoor>;
  /** To reset the password. */
  mailed: MailedCode;
  /** The code is on its way. */
  onCodeSent: () => void;
};

/** Signs in with a password or with Google. */
export function SignIn({ email, onEmail, google, mailed, onCodeSent }: Props) {
  const { signInWithPassword } = useAuth();
  const router = useRouter();
  const leave = useLeave();
  const [password, setPassword] = useState('');
  // Lets the "next" key of the address field move on to the password.
  const passwordInput = useRef<TextInput>(null);
  // busy tells which of the two runs, so that only its own label changes. refuse shows a message
  // without sending anything.
  const { busy, error, ask, refuse, clear } = useAsking<'in' | 'forgot'>();

  const hasEmail = plausibleEmail(email);
  // Free means that neither a request from this form nor the Google sign-in is running.
  const isFree = busy === null && !google.busy;
  // Turns false as soon as the sign-in itself starts, since isFree is part of it. The button
  // therefore also looks at busy, or it would turn disabled in the middle of "Signing in…".
  const canSignIn = hasEmail && passwordLongEnough(password) && isFree;

  async function signIn() {
    const result = await ask('in', () => signInWithPassword(email, password), signInProblem);
    // Remembered only after the sign-in worked, so a mistyped address is not kept.
    if (result?.ok) await rememberEmail(email);
  }
  // Needs a plausible address but no password. The caller hears of it only when the code was sent;
  // otherwise the error shows here and the form stays.
  async function forgot() {
    const result = await ask('forgot', () => mailed.send(email), resetSendProblem);
    if (result?.ok) onCodeSent();
  }

  function submit() {
    // For the keyboard's submit key, which works where the button is disabled. A good address with
    // a password that is too short gets NO_MATCH at once, without a request; a bad address gets
    // WRONG_EMAIL; and while something runs, nothing happens.
    if (canSignIn) void signIn();
    else if (isFree) refuse(hasEmail ? NO_MATCH : WRONG_EMAIL); // no password is as short
  }

  return (
    <FormPage
      back={{ go: leave }}
      head={<FormHead lead="Welcome" tail="back." />}
      foot={
        <>
          <PrimaryPill
            label={busy === 'in' ? 'Signing in…' : 'Sign in'}
            arrow
            working={busy === 'in'}
            disabled={!canSignIn && busy !== 'in'}
            onPress={signIn}
          />
          <SecondaryPill
            label={google.busy ? 'Signing in…' : 'Sign in with Google'}
            icon={<GoogleGlyph />}
            working={google.busy}
            disabled={busy !== null}
            onPress={google.go}
          />
          <TextLink label="New here? Sign up" disabled={!isFree} onPress={() => router.replace('/sign-up')} />
          <ObConsent />
        </>
      }
    >
      <ObGlass>
        <View style={ob.fields}>
          <EmailField
            value={email}
            onChangeText={(text) => {
              // Either field clears the message, because it marks both and may be about either of
              // them.
              clear();
              onEmail(text);
            }}
            error={error !== null}
            returnKeyType="next"
            submitBehavior="submit"
            onSubmitEditing={() => passwordInput.current?.focus()}
          />
          <PasswordField
            inputRef={passwordInput}
            value={password}
            onChangeText={(text) => {
              clear();
              setPassword(text);
            }}
            error={error !== null}
            onSubmitEditing={submit}
          />
          <TextLink
            label={busy === 'forgot' ? 'Sending a code…' : 'Forgot password?'}
            accessibilityLabel="Forgot password? Emails a code to reset it"
            align="right"
            disabled={!hasEmail || busy !== null}
            onPress={forgot}
          />
        </View>
      </ObGlass>
      {error && <ObNote error>{error}</ObNote>}
      {google.error && <ObNote error>{google.error}</ObNote>}
      <TurnstileChallenge />
    </FormPage>
  );
}
