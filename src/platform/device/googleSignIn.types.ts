export type GoogleAnswer =
  | { status: 'signedIn'; idToken: string }
  /** The user backed out, or a sign-in was already under way. */
  | { status: 'cancelled' }
  /** The phone lacks Google's services. */
  | { status: 'unavailable' }
  /** Google does not know this build of the app. */
  | { status: 'notSetUp'; error: unknown }
  /** Google signed the user in but gave no proof of it. */
  | { status: 'noToken' };

export type GoogleSignIn = {
  /** Lets the user choose an account, also when one was used before. Throws on any other failure. */
  signIn(webClientId: string): Promise<GoogleAnswer>;
  /** Forgets the chosen account. */
  signOut(): Promise<void>;
};
