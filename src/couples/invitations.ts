import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { inviteCardOf, type InviteState } from '@/backend/models/inviteCard';
import { followRows } from '@/backend/realtime/rowFeed';

/** Somebody has invited the user to a room: a circle, or a couple's. */
export type Invitation = {
  id: string;
  constellationId: string;
  name: string;
  kind: string;
  invitedBy: string;
  expiresAt: string;
};

/** An invitation that the user has sent. */
export type SentInvitation = {
  id: string;
  constellationId: string;
  kind: string;
  invitee: string;
  expiresAt: string;
  /** "pending" while it is open; anything else once it has run out. */
  state: string;
};

/** What answering did, in the backend's word, and the room that was joined. */
export type InvitationAnswer = { outcome: string; constellationId: string | null };

export async function myInvitations(): Promise<Invitation[]> {
  return (await ask(supabase.rpc('my_invitations'))).map((row) => ({
    id: row.id,
    constellationId: row.constellation_id,
    name: row.name,
    kind: row.kind,
    invitedBy: row.invited_by_name,
    expiresAt: row.expires_at,
  }));
}

export async function answerInvitation(invitationId: string, accept: boolean): Promise<InvitationAnswer> {
  const answer = await ask(supabase.rpc('answer_invitation', { p_invitation: invitationId, p_accept: accept }));
  const [row] = [answer].flat(); // older backends answer a single object
  return { outcome: row?.outcome ?? 'gone', constellationId: row?.circle || null };
}

/** The user's own invitations that nobody has answered, open and run out. */
export async function sentInvitations(): Promise<SentInvitation[]> {
  return (await ask(supabase.rpc('my_sent_invitations'))).map((row) => ({
    id: row.id,
    constellationId: row.constellation_id,
    kind: row.kind,
    invitee: row.invitee_name,
    expiresAt: row.expires_at,
    state: row.state,
  }));
}

/** Takes back an invitation that the user has sent. */
export async function withdrawInvitation(invitationId: string): Promise<void> {
  await ask(supabase.rpc('withdraw_invitation', { p_invitation: invitationId }));
}

/** Tells what becomes of the invitation that a message carries, until the returned function is called. */
export function onInviteCard(messageId: string, onState: (state: InviteState) => void): () => void {
  return followRows({
    name: `invite_card:${messageId}`,
    table: 'messages',
    changes: ['UPDATE'],
    filter: `id=eq.${messageId}`,
    onRow(row) {
      const invite = inviteCardOf(row);
      if (invite) onState(invite.state);
    },
  });
}
