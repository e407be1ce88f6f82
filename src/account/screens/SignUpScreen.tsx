import { useState } from 'react';
import { ObStage } from '../onboarding';
import { SignUpCode } from './SignUpCode';
import { SignUpEmail } from './SignUpEmail';
import { useGoogleDoor } from './useGoogleDoor';

/** Makes an account for an address that proves to be the user's own, or signs in to the one that it has. */
export function SignUpScreen() {
  const google = useGoogleDoor();
  const [stage, setStage] = useState<'email' | 'code'>('email');
  const [email, setEmail] = useState('');
  const [sentAt, setSentAt] = useState<number | null>(null);
  const noteSent = () => setSentAt(Date.now());
  return (
    <ObStage>
      {stage === 'email' ? (
        <SignUpEmail
          email={email}
          onEmail={setEmail}
          google={google}
          onSent={() => {
            noteSent();
            setStage('code');
          }}
        />
      ) : (
        <SignUpCode email={email} sentAt={sentAt} onSent={noteSent} onBack={() => setStage('email')} />
      )}
    </ObStage>
  );
}
