/*
 * Turns the outcomes and states of join requests into the sentences a user reads. Each function is
 * pure: it takes a value already narrowed by the request module and hands back text. Where wording
 * depends on the room, only the exact kind 'couple' gets the couples sentence, and any other
 * string falls to the circle one.
 */
import { TOO_MANY, UNKNOWN } from '@/rooms/codeTries';
import type { AnswerOutcome, JoinKind, JoinRefusalWhy, JoinRequest, MyJoinRequest } from './joinRequests';

export const NOTHING_CHANGED = "That didn't go through. Nothing changed. Try again.";
export const REQUEST_GONE = 'That request is no longer open.';

/** Why a code lets nobody in. */
export function refusalLine(why: JoinRefusalWhy, kind: string): string {
  // The switch has no default, so a reason added to JoinRefusalWhy needs its own case here;
  // otherwise the function could end without a string.
  switch (why) {
    case 'busy':
      return TOO_MANY;
    case 'full':
      return kind === 'couple' ? 'That couples room is full.' : 'That circle is full. Ask the person who runs it.';
    case 'in_a_couple':
      return "You're already in a couples room. Leave it first if you want to join this one.";
    case 'not_accepted':
      return "Your request wasn't accepted.";
    case 'unknown':
      return UNKNOWN;
  }
}

export const askLabel = (kind: JoinKind, name: string): string =>
  kind === 'couple' ? `Ask ${name} to be your partner` : `Ask to join ${name}`;

export function myRequestLine({ kind, name, state }: MyJoinRequest): string {
  // The state has two values, so whatever is not pending reads as not accepted.
  if (state === 'pending')
    return kind === 'couple' ? `You asked ${name} to be your partner.` : `You asked to join ${name}.`;
  return kind === 'couple'
    ? `Your request to be ${name}'s partner wasn't accepted.`
    : `Your request to join ${name} wasn't accepted.`;
}

/** What answering a request did; null when there is nothing to say. */
export function answerLine(
  outcome: AnswerOutcome,
  { kind, requesterName, circleName }: Pick<JoinRequest, 'kind' | 'requesterName' | 'circleName'>,
): string | null {
  switch (outcome) {
    case 'joined':
      return kind === 'couple'
        ? `${requesterName} has joined your couples room.`
        : `${requesterName} has joined ${circleName}.`;
    // A decline needs no sentence because the person reading is the one who declined. Callers must
    // accept null as well as text.
    case 'declined':
      return null;
    case 'expired':
      return 'That request has expired.';
    case 'full':
      return kind === 'couple'
        ? 'Your couples room is full.'
        : `${circleName} is full, so ${requesterName} can't join right now.`;
    case 'in_a_couple':
      return `${requesterName} is already in a couples room.`;
    case 'gone':
      return REQUEST_GONE;
  }
}

/** Until when something can be answered, in the phone's way to write a day. */
export const openUntil = (end: Date): string =>
  `Open until ${end.toLocaleDateString(undefined, { day: 'numeric', month: 'short' })}.`;
