/*
 * Mails a code to the signed-in user's address and checks the one they type. On opening it first
 * looks up when this user was last sent a code, and sends another only if the wait for a resend is
 * over. The time of the last send is kept under the user's id, so closing and reopening the app
 * neither restarts the wait nor mails a second code during it.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { ObStage, ObStrong } from '../onboarding';
import { useAuth } from '../AuthContext';
import { codeComplete, resendWait } from '../signInRules';
import { CheckCode, CodeForm } from './CodeForm';
import { FormHead, FormPage } from './FormPage';
import { isGoogleUser } from './googleUser';
import { codeProblem, mySendProblem } from './problems';
import { keepSentAt, readSentAt } from './sentCodes';
import { useAsking } from './useAsking';
import { UseAnotherAccount } from './UseAnotherAccount';

/** Holds somebody who is signed in until a code proves that the account's address is theirs. */
export function VerifyScreen() {
  const { session, sendMyCode, verifyMyCode } = useAuth();
  const user = session?.user;
  const userId = user?.id;
  const [code, setCode] = useState('');
  // Null until a send has succeeded or an earlier one is found to be recent, which also decides
  // whether the text says "sending" or "sent".
  const [sentAt, setSentAt] = useState<number | null>(null);
  const asking = useAsking<'send' | 'verify'>();
  const { busy, ask } = asking;
  const isReady = codeComplete(code) && busy === null;

  async function send() {
    if (!userId) return;
    const result = await ask('send', sendMyCode, mySendProblem);
    if (!result?.ok) return;
    // One reading of the clock serves both the screen and the store, so a reopened screen goes on
    // with the same wait.
    const now = Date.now();
    setSentAt(now);
    await keepSentAt(userId, now);
  }
  // An effect event sees the latest `send` without making the effect below depend on it.
  const begin = useEffectEvent((last: number | null) => {
    if (resendWait(last, Date.now()) > 0) setSentAt(last);
    else void send();
  });
  // Depends on the id and not on the session, so a renewed session object for the same user does
  // not begin again.
  useEffect(() => {
    if (userId) void readSentAt(userId).then(begin);
  }, [userId]);

  const verify = () => ask('verify', () => verifyMyCode(code), codeProblem);

  return (
    <ObStage>
      <FormPage
        head={
          <FormHead tile="mail" lead="Confirm your" tail="email.">
            {isGoogleUser(user)
              ? 'This Google account is new to Velmora, so we’re setting up your account. '
              : 'Your account isn’t finished yet. '}
            {sentAt === null ? 'We’re sending a 6-digit code to ' : 'We sent a 6-digit code to '}
            <ObStrong>{user?.email ?? ''}</ObStrong>.
          </FormHead>
        }
        foot={
          <>
            <CheckCode isReady={isReady} checking={busy === 'verify'} onPress={verify} />
            <UseAnotherAccount disabled={busy !== null} />
          </>
        }
      >
        <CodeForm
          code={code}
          onChange={setCode}
          onSubmit={() => isReady && void verify()}
          sentAt={sentAt}
          onResend={send}
          asking={asking}
        />
      </FormPage>
    </ObStage>
  );
}
