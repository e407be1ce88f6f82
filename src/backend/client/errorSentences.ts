/** What people read when something failed for a reason that has nothing to do with what they were doing. */
export const errorSentences = {
  offline: "You're offline. Check your connection and try again.",
  'rate-limited': 'Too many tries. Wait a minute, then try again.',
  session: "You've been signed out. Sign in again to continue.",
  'not-allowed': "Your account can't do that here.",
  dark: "You're paused, so nothing is being saved. Start sharing again first.",
  captcha: "We couldn't check that you're a person. Wait a few seconds, then try again.",
};
