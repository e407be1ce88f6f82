import { useEffect, useState } from 'react';
import { ObStage } from '../onboarding';
import { useAuth } from '../AuthContext';
import { readGoodCode, type SentCode } from './sentCodes';
import { SignUpCode } from './SignUpCode';
import { SignUpEmail } from './SignUpEmail';
import { useGoogleDoor } from './useGoogleDoor';
import { useMailedCode } from './useMailedCode';

/**
 * Makes an account for an address that proves to be the user's own, or signs in to the one that it has. It opens at a code
 * that still waits: phones close the app of somebody who looks for it in their mail.
 */
export function SignUpScreen() {
  const [waiting, setWaiting] = useState<SentCode | null>();
  useEffect(() => void readGoodCode('signUp').then(setWaiting), []);
  return <ObStage>{waiting !== undefined && <SignUp waiting={waiting} />}</ObStage>;
}

function SignUp({ waiting }: { waiting: SentCode | null }) {
  const google = useGoogleDoor();
  const [stage, setStage] = useState<'email' | 'code'>(waiting ? 'code' : 'email');
  const [email, setEmail] = useState(waiting?.to ?? '');
  const mailed = useMailedCode('signUp', useAuth().sendSignUpCode, waiting?.at);
  return stage === 'email' ? (
    <SignUpEmail email={email} onEmail={setEmail} google={google} mailed={mailed} onSent={() => setStage('code')} />
  ) : (
    <SignUpCode email={email} mailed={mailed} onBack={() => setStage('email')} />
  );
}
