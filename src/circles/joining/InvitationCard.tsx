/*
 * Shows one invitation with its last day and a yes or no, and leaves the answering to whoever
 * renders it.
 */
import { timeOf } from '@/backend/models/time';
import type { Invitation } from '@/couples/invitations';
import { openUntil } from '../joinLines';
import { Strong, WaitingCard, YesOrNo } from './WaitingCard';

type Props = { invitation: Invitation; onAnswer: (invitation: Invitation, accept: boolean) => Promise<void> };

/**
 * The same sentence as on the card, but as a plain string without the full stop, for places that
 * can't take styled text, such as the news of a new invitation.
 */
export const invitationLine = ({ kind, name, invitedBy }: Invitation): string =>
  `${invitedBy} invited you to ${kind === 'couple' ? 'a couples room' : name}`;

export function InvitationCard({ invitation, onAnswer }: Props) {
  const { kind, name, invitedBy, expiresAt } = invitation;
  const isCouple = kind === 'couple';
  return (
    <WaitingCard
      kicker={isCouple ? 'Couples room' : 'Circle'}
      words={
        <>
          {invitedBy} invited you to {isCouple ? 'a couples room' : <Strong>{name}</Strong>}.
        </>
      }
      note={openUntil(new Date(timeOf(expiresAt)))}
    >
      <YesOrNo no="No, thanks" onAnswer={(accept) => onAnswer(invitation, accept)} />
    </WaitingCard>
  );
}
