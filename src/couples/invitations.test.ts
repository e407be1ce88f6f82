/*
 * Plays two signed-in people against a backend to see that the invite card in their chat reports
 * what happens to the invitation. Each round sends an invitation, follows its card as one person,
 * and lets the other withdraw or decline it.
 */
import { expect, vi } from 'vitest';
import type { InviteState } from '@/backend/models/inviteCard';
import { type Person, withPeople } from '@/testing/people';

const modules = async () => ({
  ...(await import('@/backend/data/messages')),
  ...(await import('@/rooms/people/connections')),
  ...(await import('@/rooms/members')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('./invitations')),
});
const it = withPeople(['Ada', 'Noor'], modules);

/**
 * Taken before the stub is set, which would otherwise call itself.
 */
const { fetch } = globalThis;
// Answers the ring function on the spot and lets all other requests through.
vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) =>
  String(to).endsWith('/functions/v1/ring') ? Response.json({ sent: 1 }) : fetch(to, init),
);

it('tells either side what the other did with an invitation that stands in their chat', async ({ ada, noor }) => {
  await ada.requestConnection(await noor.myCode());
  await noor.requestConnection(await ada.myCode());
  const chat = (await ada.myConnections())[0]?.roomId ?? '';
  const circle = await ada.createRoom('Choir', 'friends', {
    place: false,
    glow: false,
    activity: false,
    battery: false,
  });

  // Waits until the follower's channel has joined; a change made earlier could go unheard. The
  // newest message in the chat is taken to be the card.
  async function invited(follower: Person<typeof modules>) {
    await ada.addMember(circle.id, noor.id);
    const card = (await noor.listMessages(chat)).at(-1);
    const heard: InviteState[] = [];
    const stop = follower.onInviteCard(card?.id ?? '', (state) => heard.push(state));
    await vi.waitFor(() => expect(follower.supabase.getChannels()[0]?.state).toBe('joined'));
    return { id: card?.invite?.invitationId ?? '', heard, stop };
  }

  const first = await invited(noor);
  await ada.withdrawInvitation(first.id);
  await vi.waitFor(() => expect(first.heard).toEqual(['withdrawn']));
  first.stop();
  const second = await invited(ada);
  await noor.answerInvitation(second.id, false);
  await vi.waitFor(() => expect(second.heard).toEqual(['declined']));
  second.stop();
  // The invitation has been declined by now, so it can't be withdrawn any more.
  await expect(ada.withdrawInvitation(second.id)).rejects.toMatchObject({ message: 'not_open' });
});
