import { useState } from 'react';
import { ObStage } from '../onboarding';
import { useAuth } from '../AuthContext';
import { SignUpCode } from './SignUpCode';
import { SignUpEmail } from './SignUpEmail';
import { useGoogleDoor } from './useGoogleDoor';
import { useMailedCode } from './useMailedCode';

/** Makes an account for an address that proves to be the user's own, or signs in to the one that it has. */
export function SignUpScreen() {
  const google = useGoogleDoor();
  const [stage, setStage] = useState<'email' | 'code'>('email');
  const [email, setEmail] = useState('');
  const mailed = useMailedCode('signUp', useAuth().sendSignUpCode);
  return (
    <ObStage>
      {stage === 'email' ? (
        <SignUpEmail email={email} onEmail={setEmail} google={google} mailed={mailed} onSent={() => setStage('code')} />
      ) : (
        <SignUpCode email={email} mailed={mailed} onBack={() => setStage('email')} />
      )}
    </ObStage>
  );
}
