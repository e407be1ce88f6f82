import { useEffect, useState } from 'react';
import { ObStage } from '../onboarding';
import { recall } from '../rememberedFields';
import { PasswordReset } from './PasswordReset';
import { SignIn } from './SignIn';
import { useGoogleDoor } from './useGoogleDoor';

/** Signs somebody in who has an account, also when they forgot its password. */
export function EmailScreen() {
  const google = useGoogleDoor();
  const [email, setEmail] = useState('');
  const [isResetting, setResetting] = useState(false);
  useEffect(() => {
    void recall('lastEmail').then((last) => last && setEmail((typed) => typed || last));
  }, []);
  return (
    <ObStage>
      {isResetting ? (
        <PasswordReset email={email} onBack={() => setResetting(false)} />
      ) : (
        <SignIn email={email} onEmail={setEmail} google={google} onCodeSent={() => setResetting(true)} />
      )}
    </ObStage>
  );
}
