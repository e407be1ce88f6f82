/*
 * Changes a forgotten password in two steps on one screen: first the code from the mail, then the
 * new password. The code step checks only that the code is complete; the server sees it together
 * with the password. The answer can therefore lead back to the first step, with the code kept or
 * emptied, depending on which of the two was refused. Both steps share one useAsking, so they also
 * share its busy state and its error.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useHardwareBack } from '@/ui/back';
import { CheckLine, ob, ObGlass, ObNote, ObStrong, PrimaryPill, TextLink } from '../onboarding';
import { rememberEmail } from '../accountData';
import { useAuth } from '../AuthContext';
import { codeComplete, normalEmail, passwordLongEnough } from '../signInRules';
import { CodeForm } from './CodeForm';
import { FormHead, FormPage } from './FormPage';
import { isOldPassword, resetProblem, resetSendProblem } from './problems';
import { LengthCheck, PasswordField } from './signInFields';
import { useAsking } from './useAsking';
import type { MailedCode } from './useMailedCode';

type Props = { email: string; mailed: MailedCode; onBack: () => void };

/** Takes the code that was mailed to somebody who forgot their password, and a new password. Both are sent together. */
export function PasswordReset({ email, mailed, onBack }: Props) {
  const { resetPasswordWithCode } = useAuth();
  const [stage, setStage] = useState<'code' | 'password'>('code');
  const [code, setCode] = useState('');
  const [password, setPassword] = useState('');
  // Set when the server refused the password as the old one. It marks the second check line until
  // the user types again, saves again or gets a new code.
  const [isOld, setOld] = useState(false);
  const asking = useAsking<'send' | 'reset'>();
  const { busy, error, ask, clear } = asking;

  const hasCode = codeComplete(code);
  const isLong = passwordLongEnough(password);
  const address = <ObStrong>{normalEmail(email)}</ObStrong>;

  // For moves that the user makes: the error of the step they leave goes away. A refusal in reset
  // calls setStage directly instead, so that its message is still there on the code step.
  function go(to: 'code' | 'password') {
    clear();
    setStage(to);
  }
  function back() {
    if (stage === 'password') go('code');
    else onBack();
  }
  // The phone's own back button does the same as the one on the page: from the password to the
  // code, and from the code out through onBack.
  useHardwareBack(() => {
    back();
    return true;
  });

  async function send() {
    const result = await ask('send', () => mailed.send(email), resetSendProblem);
    if (!result?.ok) return;
    // Only a code that was really sent empties the fields. When sending fails, what was typed
    // stays.
    setPassword('');
    setCode('');
    setOld(false);
  }
  async function reset() {
    // The keyboard's submit key also comes here, past the disabled button, so both conditions are
    // checked again.
    if (!hasCode || !isLong) return;
    setOld(false);
    const result = await ask('reset', () => resetPasswordWithCode(email, code, password), resetProblem);
    // Asking can end without a result. The user then stays on this step with everything they
    // typed.
    if (!result) return;
    if (result.ok) return rememberEmail(email);
    // Every refusal leads to the code step, since both are sent together and either may be at
    // fault.
    setStage('code');
    // If the password was not the problem, the code stays in its field to be corrected.
    if (result.stage !== 'password') return;
    setOld(isOldPassword(result));
    setCode(''); // it was good
    // The code got through although the password did not, so it is given up on the mailed side as
    // well, after the field was emptied.
    await mailed.spend();
  }

  if (stage === 'code') {
    return (
      <FormPage
        key="code"
        back={{ label: 'Back to sign in', go: back }}
        head={
          <FormHead tile="mail" lead="Check your" tail="email.">
            If there’s an account for {address}, we’ve sent it a 6-digit code.
          </FormHead>
        }
        foot={
          <>
            <PrimaryPill label="Continue" arrow disabled={!hasCode || busy !== null} onPress={() => go('password')} />
            <TextLink label="Back to sign in" disabled={busy !== null} onPress={back} />
          </>
        }
      >
        <CodeForm
          code={code}
          onChange={setCode}
          onSubmit={() => hasCode && busy === null && go('password')}
          sentAt={mailed.sentAt}
          onResend={send}
          asking={asking}
        />
      </FormPage>
    );
  }
  return (
    <FormPage
      key="password"
      back={{ label: 'Back to the code', go: back }}
      head={
        <FormHead tile="lock" lead="Choose a new" tail="password.">
          For {address}. You’ll stay signed in on this phone.
        </FormHead>
      }
      foot={
        <PrimaryPill
          label={busy === 'reset' ? 'Saving…' : 'Save and sign in'}
          working={busy === 'reset'}
          disabled={!isLong}
          onPress={reset}
        />
      }
    >
      <ObGlass>
        <PasswordField
          label="New password"
          isNew
          autoFocus
          value={password}
          onChangeText={(text) => {
            // The error and the "old one" mark belong to the password that was sent, so the first
            // change removes both.
            clear();
            setOld(false);
            setPassword(text);
          }}
          error={error !== null}
          onSubmitEditing={reset}
        />
        <View style={ob.checks}>
          <LengthCheck password={password} />
          <CheckLine state={isOld ? 'refused' : 'open'} label="Different from your old one" />
        </View>
      </ObGlass>
      {error && <ObNote error>{error}</ObNote>}
    </FormPage>
  );
}
