/**
 * Fixed texts about signing in and profile names, held as plain constants with no logic of their
 * own.
 */
export const UNFINISHED = "Sign-in didn't finish. Try again.";
/**
 * Supabase Auth words a refused password sign-in exactly like this, so a comparison with its
 * message holds only while the spelling stays the same.
 */
export const WRONG_PASSWORD = 'Invalid login credentials';
export const NO_EMAIL = 'no email on this account';

export const profileSentences = {
  notSignedIn: "You're not signed in. Sign in and try again.",
  badName: 'Your name needs 1 to 24 characters.',
  notSaved: "Your name didn't save. You're still signed in. Try again in a moment.",
};

export const googleSentences = {
  notConfigured: "Google sign-in isn't set up in this version. Use email instead.",
  unavailable: "This phone doesn't have Google Play services, so Google sign-in won't work here. Use email instead.",
  noToken: "Google didn't finish signing you in. Try again.",
  notSetUp: "Google sign-in isn't ready in this version of the app yet. Use email for now.",
  failed: "Google sign-in didn't finish. Try again.",
};
