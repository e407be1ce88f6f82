/*
 * Trades the code mailed to an address for a sign-in. The typed digits live here, while `mailed`
 * belongs to the parent, so the time of the last send outlives a trip back to the address form.
 * Sending and verifying go through one `useAsking`, whose `busy` names the request that runs and
 * keeps a second one from being started by the button or the keyboard.
 */
import { useState } from 'react';
import { useHardwareBack } from '@/ui/back';
import { ObStrong, TextLink } from '../onboarding';
import { rememberEmail } from '../accountData';
import { useAuth } from '../AuthContext';
import { codeComplete, normalEmail } from '../signInRules';
import { CheckCode, CodeForm } from './CodeForm';
import { FormHead, FormPage } from './FormPage';
import { codeProblem, signUpSendProblem } from './problems';
import { useAsking } from './useAsking';
import type { MailedCode } from './useMailedCode';

type Props = {
  email: string;
  mailed: MailedCode;
  onBack: () => void;
};

export function SignUpCode({ email, mailed, onBack }: Props) {
  const { verifySignUpCode } = useAuth();
  const [code, setCode] = useState('');
  const asking = useAsking<'send' | 'verify'>();
  const { busy, ask } = asking;
  const isReady = codeComplete(code) && busy === null;
  useHardwareBack(() => {
    onBack();
    return true;
  });

  async function send() {
    const result = await ask('send', () => mailed.send(email), signUpSendProblem);
    // The digits go only once another code is on its way; a failed send leaves them to be tried.
    if (result?.ok) setCode('');
  }
  async function verify() {
    const result = await ask('verify', () => verifySignUpCode(email, code), codeProblem);
    if (!result?.ok) return;
    // Runs only after a code that was accepted, so a wrong one leaves both the waiting code and
    // the remembered address as they were.
    await Promise.all([mailed.spend(), rememberEmail(email)]);
  }

  return (
    <FormPage
      back={{ label: 'Use a different email', go: onBack }}
      head={
        <FormHead tile="mail" lead="Check your" tail="email.">
          We sent a 6-digit code to <ObStrong>{normalEmail(email)}</ObStrong>. If you already have an account, the code
          signs you in.
        </FormHead>
      }
      foot={
        <>
          <CheckCode isReady={isReady} checking={busy === 'verify'} onPress={verify} />
          <TextLink label="Use a different email" disabled={busy !== null} onPress={onBack} />
        </>
      }
    >
      <CodeForm
        code={code}
        onChange={setCode}
        onSubmit={() => isReady && void verify()}
        sentAt={mailed.sentAt}
        onResend={send}
        asking={asking}
      />
    </FormPage>
  );
}
