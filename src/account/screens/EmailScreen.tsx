/*
 * Switches between signing in and resetting a password, and holds what both need: the address and
 * the state of the mailed code. Because these live above the two forms, they outlast the switch,
 * which happens once a code is sent and is undone by going back.
 */
import { useEffect, useState } from 'react';
import { ObStage } from '../onboarding';
import { useAuth } from '../AuthContext';
import { recall } from '../rememberedFields';
import { PasswordReset } from './PasswordReset';
import { SignIn } from './SignIn';
import { useGoogleDoor } from './useGoogleDoor';
import { useMailedCode } from './useMailedCode';

/** Signs somebody in who has an account, also when they forgot its password. */
export function EmailScreen() {
  const google = useGoogleDoor();
  const [email, setEmail] = useState('');
  const mailed = useMailedCode('reset', useAuth().requestPasswordReset);
  const [isResetting, setResetting] = useState(false);
  useEffect(() => {
    // Storage answers late, so the remembered address fills only a field that is still empty: if
    // "a" was typed meanwhile, "a" stays.
    void recall('lastEmail').then((last) => last && setEmail((typed) => typed || last));
  }, []);
  return (
    <ObStage>
      {isResetting ? (
        <PasswordReset email={email} mailed={mailed} onBack={() => setResetting(false)} />
      ) : (
        <SignIn
          email={email}
          onEmail={setEmail}
          google={google}
          mailed={mailed}
          onCodeSent={() => setResetting(true)}
        />
      )}
    </ObStage>
  );
}
