import { oneOf, type Raw, textOf } from './fields';

export type InviteState = 'open' | 'accepted' | 'declined' | 'withdrawn' | 'closed';

/** An invitation into a couple's room or a circle. */
export type InviteCard = {
  invitationId: string;
  kind: 'couple' | 'circle';
  from: string;
  to: string;
  circleId: string;
  circleName: string | null;
  state: InviteState;
};

const INVITE_STATE_WORDS: Record<Exclude<InviteState, 'open'>, string> = {
  accepted: 'Accepted',
  declined: 'Declined',
  withdrawn: 'Withdrawn',
  closed: 'No longer open',
};

/** What to tell somebody who answered an invitation; null says that nothing needs saying. */
const OUTCOME_LINES = {
  joined: null,
  declined: null,
  gone: 'That invitation is no longer open.',
  expired: 'That invitation has expired. Ask them to send a new one.',
  withdrawn: 'That invitation was withdrawn.',
  already_in_a_couple: "You're already in a couples room with someone. Leave it first to accept this one.",
};

const FULL_LINE = { couple: 'That couples room is full.', circle: 'That circle is full right now.' };

/** The invitation that a message carries, if it carries one. */
export function inviteCardOf(row: Raw<'messages'>): InviteCard | null {
  const [invitationId, from, to, circleId] = [row.invite_id, row.invite_from, row.invite_to, row.invite_circle].map(
    (id) => textOf(id),
  );
  const kind = oneOf(['couple', 'circle'], row.invite_kind);
  const state = oneOf(['open', 'accepted', 'declined', 'withdrawn', 'closed'], row.invite_state);
  if (!invitationId || !from || !to || !circleId || !kind || !state) return null;
  return { invitationId, kind, from, to, circleId, circleName: textOf(row.invite_circle_name), state };
}

export type InviteAction = 'withdraw' | 'accept' | 'decline';
export type InviteView = { kicker: string; line: string; status: string | null; actions: InviteAction[] };

/** What the card says and offers to the one who invited and to the one invited; nobody else gets one. */
export function inviteCardView(
  card: InviteCard,
  me: string | null,
  nameOf: (userId: string) => string,
): InviteView | null {
  const sent = card.from === me;
  if (!sent && card.to !== me) return null;
  const couple = card.kind === 'couple';
  const who = sent ? `You invited ${nameOf(card.to)}` : `${nameOf(card.from)} invited you`;
  const where = couple ? `to ${sent ? 'your' : 'their'} couples room` : `to join ${card.circleName || 'a circle'}`;
  return {
    kicker: couple ? 'Couples room' : 'Circle',
    line: `${who} ${where}`,
    status: card.state === 'open' ? null : INVITE_STATE_WORDS[card.state],
    actions: card.state !== 'open' ? [] : sent ? ['withdraw'] : ['accept', 'decline'],
  };
}

/** The line for the outcome of answering an invitation: null when nothing needs saying, undefined for an unknown one. */
export function inviteOutcomeLine(outcome: string, kind: InviteCard['kind']): string | null | undefined {
  if (outcome === 'full') return FULL_LINE[kind];
  return Object.hasOwn(OUTCOME_LINES, outcome) ? OUTCOME_LINES[outcome as keyof typeof OUTCOME_LINES] : undefined;
}

/**
 * What an answer leaves the card as. An invitation stays open after "full" and "already_in_a_couple", so whoever
 * answers one doesn't ask for these two.
 */
export function stateAfter(outcome: string): Exclude<InviteState, 'open'> {
  if (outcome === 'joined') return 'accepted';
  return outcome === 'declined' || outcome === 'withdrawn' ? outcome : 'closed';
}

/** Where to go after joining. */
export const inviteDestination = (invite: Pick<InviteCard, 'kind' | 'circleId'>, roomId?: string | null): string =>
  invite.kind === 'couple' ? '/couples' : `/thread/${roomId || invite.circleId}`;
