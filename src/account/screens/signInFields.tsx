/*
 * Presets ObField for addresses and passwords, so that the keyboard and the password store get
 * fitting hints. A caller's props are spread last and win over the presets, even when one is
 * passed as undefined.
 */
import type { ComponentProps } from 'react';
import { CheckLine, ObField } from '../onboarding';
import { PASSWORD_MIN, passwordLongEnough } from '../signInRules';

/**
 * The label becomes optional because each field brings a default.
 */
type Props = Omit<ComponentProps<typeof ObField>, 'label'> & { label?: string };

/**
 * A phone's corrections would silently change an address or a password.
 */
const asTyped = { autoCapitalize: 'none', autoCorrect: false, spellCheck: false } as const;

export const EmailField = (props: Props) => (
  <ObField
    label="Email"
    {...asTyped}
    keyboardType="email-address"
    autoComplete="email"
    textContentType="emailAddress"
    {...props}
  />
);

/** `isNew` is a password that the user makes up here, which the phone may propose and keep. */
export const PasswordField = ({ isNew = false, ...props }: Props & { isNew?: boolean }) => (
  <ObField
    label="Password"
    {...asTyped}
    secure
    autoComplete={isNew ? 'new-password' : 'current-password'}
    textContentType={isNew ? 'newPassword' : 'password'}
    returnKeyType="go"
    {...props}
  />
);

/**
 * A short password leaves the line open rather than marking it as failed.
 */
export const LengthCheck = ({ password }: { password: string }) => (
  <CheckLine state={passwordLongEnough(password) ? 'met' : 'open'} label={`At least ${PASSWORD_MIN} characters`} />
);
