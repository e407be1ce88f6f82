/** What the sign-in screens say of a refusal. */
export const signInSentences = {
  locked: 'Too many tries. Try again at <clock>, or reset your password.',
  slowDown: 'Too many tries from this network. Try again in a few minutes.',
  codeTooMany: 'Too many tries. Wait a minute, then get a new code.',
  codeWrongOrExpired: 'That code is wrong or has expired. Check the newest email, or get a new code.',
  codeExpired: 'That code has expired. Get a new code and use the newest email.',
  codeWrong: "That code isn't right. Check the newest email, or get a new code.",
  sendTooSoon: 'We just sent a code. Wait a minute before asking for another.',
  noNewAccounts: "New accounts can't be made right now. Try again later.",
  proveAgain: 'We need to check it’s you again. Sign out, then use Sign up with the same email to get a new code.',
};
