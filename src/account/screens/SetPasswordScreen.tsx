/*
 * Takes a new password for the account that is already signed in and saves it through the auth
 * context. The address comes from the session and is shown, not asked for. After a save that
 * worked, the address is remembered on this phone. This screen does not navigate after saving; its
 * only other way on is to use another account, which is blocked while a save runs.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { ob, ObGlass, ObNote, ObStage, ObStrong, PrimaryPill } from '../onboarding';
import { rememberEmail } from '../accountData';
import { useAuth } from '../AuthContext';
import { passwordLongEnough } from '../signInRules';
import { FormHead, FormPage } from './FormPage';
import { isGoogleUser } from './googleUser';
import { passwordProblem } from './problems';
import { LengthCheck, PasswordField } from './signInFields';
import { useAsking } from './useAsking';
import { UseAnotherAccount } from './UseAnotherAccount';

/** Has somebody choose the password that they sign in with next time. */
export function SetPasswordScreen() {
  const { session, setNewPassword } = useAuth();
  const user = session?.user;
  // Falls back to an empty text when the session has no user or the user no address.
  const email = user?.email ?? '';
  const [password, setPassword] = useState('');
  // busy names the request that runs, or is null. There is just one kind here, so any value means
  // saving.
  const { busy, error, ask, clear } = useAsking<'save'>();
  const isLong = passwordLongEnough(password);

  async function save() {
    // The button is disabled for a short password, but the keyboard's submit key calls save
    // directly.
    if (!isLong) return;
    const result = await ask('save', () => setNewPassword(password), passwordProblem);
    // Skipped if asking gave no result, if the password was refused, or if there is no address to
    // keep.
    if (result?.ok && email) await rememberEmail(email);
  }

  return (
    <ObStage>
      <FormPage
        head={
          <FormHead tile="lock" lead="Choose a" tail="password.">
            Email confirmed. Next time, sign in with <ObStrong>{email}</ObStrong> and this password
            {isGoogleUser(user) ? ', or with Google.' : '.'}
          </FormHead>
        }
        foot={
          <>
            <PrimaryPill
              label={busy ? 'Saving…' : 'Save password'}
              arrow
              working={busy !== null}
              disabled={!isLong}
              onPress={save}
            />
            <UseAnotherAccount disabled={busy !== null} />
          </>
        }
      >
        <ObGlass>
          <PasswordField
            isNew
            autoFocus
            value={password}
            onChangeText={(text) => {
              // The message was about the password that was sent, so it goes with the first
              // change.
              clear();
              setPassword(text);
            }}
            error={error !== null}
            onSubmitEditing={save}
          />
          <View style={ob.checks}>
            <LengthCheck password={password} />
          </View>
        </ObGlass>
        {error && <ObNote error>{error}</ObNote>}
      </FormPage>
    </ObStage>
  );
}
