/*
 * Turns a refused request into the sentence that a screen shows. The functions look for the most
 * telling cause first, by the text of the message or through the helpers in refusals, and keep a
 * general line for the rest. Most outcomes pass through humanError, which gets that sentence along
 * with the refusal. Since the matching is on message text, a reworded message falls through to the
 * more general line.
 */
import { authSentence, humanError } from '@/backend/client/humanError';
import { codeRefusal, passwordRefusal, sendRefusal } from '../refusals';
import type { Refused } from './useAsking';

// What each screen tells of a refusal.

export const NO_MATCH =
  "That email and password don't match. Check them, use Forgot password?, or Sign up if you're new.";

export function signInProblem(refused: Refused): string {
  // A final refusal is shown word for word, before any matching on its text.
  if (refused.final) return refused.message;
  if (/invalid login/i.test(refused.message)) {
    return NO_MATCH;
  }
  return humanError(refused, authSentence(refused) ?? "We couldn't sign you in. Try again.");
}

export const resetSendProblem = (refused: Refused): string =>
  humanError(refused, authSentence(refused) ?? "We couldn't send a code. Try again.");

export const signUpSendProblem = (refused: Refused): string =>
  humanError(
    refused,
    sendRefusal(refused) ?? authSentence(refused) ?? "We couldn't send a code. Check the address and try again.",
  );

export const mySendProblem = (refused: Refused): string =>
  humanError(refused, sendRefusal(refused) ?? "We couldn't send a code. Try again in a moment.");

export function codeProblem(refused: Refused): string {
  const said = codeRefusal(refused);
  if (said && refused.status === 403) return said; // so a wrong code is refused, which is no lack of rights
  return humanError(refused, said ?? "That code didn't work. Get a new code and try again.");
}

/** What was wrong with a password that the user chose. */
function newPasswordSentence(refused: Refused): string | null {
  // Comes before passwordRefusal and authSentence, so that this cause keeps its own sentence.
  if (/different from the old/i.test(refused.message)) {
    return "That's already this account's password. Choose a different one.";
  }
  if (/cannot be longer/i.test(refused.message)) return 'That password is too long. Choose a shorter one.';
  return passwordRefusal(refused) ?? authSentence(refused);
}

export const passwordProblem = (refused: Refused): string =>
  humanError(refused, newPasswordSentence(refused) ?? "Your password didn't save. Try again.");

/** Whether a new password was refused for being the one that is forgotten. */
export const isOldPassword = ({ stage, message }: Refused): boolean =>
  stage === 'password' && /different from the old|same/i.test(message);

export function resetProblem(refused: Refused): string {
  // Any other stage means that the password was not what failed, so only the code is spoken of.
  if (refused.stage !== 'password') {
    if (/expired|invalid|token/i.test(refused.message)) {
      return 'That code is wrong or has expired. Check the latest email, or get a new code.';
    }
    return humanError(refused, authSentence(refused) ?? "That code didn't work. Get a new code and try again.");
  }
  // Returned whole, as the general wording below would add its own advice to get a new code.
  if (isOldPassword(refused)) return "That's already your password. Get a new code and choose a different password.";
  // `why` has to be whole sentences, since it is set between two others: "Your password didn't
  // change. That password is too long. Choose a shorter one. Get a new code to try again."
  const why = humanError(refused, newPasswordSentence(refused) ?? 'Nothing was saved.');
  return `Your password didn't change. ${why} Get a new code to try again.`;
}
