/*
 * Collects the address for a new account and has a code mailed to it, or hands over to Google. The
 * text belongs to the parent, which needs it again at the code stage, and a successful send calls
 * `onSent` to move there. Both ways in watch each other's busy state, so that one cannot be
 * started while the other runs.
 */
import { useRouter } from 'expo-router';
import { WRONG_EMAIL } from '@/backend/client/humanError';
import { GoogleGlyph, ObConsent, ObGlass, ObNote, PrimaryPill, SecondaryPill, TextLink } from '../onboarding';
import { plausibleEmail } from '../signInRules';
import { FormHead, FormPage } from './FormPage';
import { signUpSendProblem } from './problems';
import { EmailField } from './signInFields';
import { TurnstileChallenge } from './TurnstileChallenge';
import { useAsking } from './useAsking';
import type { useGoogleDoor } from './useGoogleDoor';
import { useLeave } from './useLeave';
import type { MailedCode } from './useMailedCode';

type Props = {
  email: string;
  onEmail: (email: string) => void;
  google: ReturnType<typeof useGoogleDoor>;
  mailed: MailedCode;
  /** A code is on its way. */
  onSent: () => void;
};

export function SignUpEmail({ email, onEmail, google, mailed, onSent }: Props) {
  const router = useRouter();
  const leave = useLeave();
  const { busy, error, ask, refuse, clear } = useAsking<'send'>();
  const isFree = busy === null && !google.busy;
  // While a code is being sent this is false too, but the pill then counts as working and not as
  // disabled, since its own check adds `busy === null`.
  const canSend = plausibleEmail(email) && isFree;

  async function send() {
    const result = await ask('send', () => mailed.send(email), signUpSendProblem);
    // A failed send stays at this stage, where the address can be corrected and sent again.
    if (result?.ok) onSent();
  }

  // The keyboard's key works even while the pill is disabled, so an implausible address gets its
  // explanation here. During a running request the key does nothing.
  function submit() {
    if (canSend) void send();
    else if (isFree) refuse(WRONG_EMAIL);
  }

  return (
    <FormPage
      back={{ go: leave }}
      head={
        <FormHead lead="Create your" tail="account.">
          We’ll email you a code to check it’s you. Then you choose a password.
        </FormHead>
      }
      foot={
        <>
          <PrimaryPill
            label={busy ? 'Sending…' : 'Email me a code'}
            arrow
            working={busy !== null}
            disabled={!canSend && busy === null}
            onPress={send}
          />
          <SecondaryPill
            label={google.busy ? 'Signing up…' : 'Sign up with Google'}
            icon={<GoogleGlyph />}
            working={google.busy}
            disabled={busy !== null}
            onPress={google.go}
          />
          <TextLink
            label="Already have an account? Sign in"
            disabled={!isFree}
            onPress={() => router.replace('/email')}
          />
          <ObConsent />
        </>
      }
    >
      <ObGlass>
        <EmailField
          value={email}
          onChangeText={(text) => {
            // The complaint was about the old text, so the first change takes it away.
            clear();
            onEmail(text);
          }}
          error={error !== null}
          returnKeyType="go"
          onSubmitEditing={submit}
        />
      </ObGlass>
      {error && <ObNote error>{error}</ObNote>}
      {google.error && <ObNote error>{google.error}</ObNote>}
      <TurnstileChallenge />
    </FormPage>
  );
}
