import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';

/** Somebody has invited the user to a room: a circle, or a couple's. */
export type Invitation = {
  id: string;
  constellationId: string;
  name: string;
  kind: string;
  invitedBy: string;
  expiresAt: string;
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
