/*
 * Runs Ada, Noor and a stranger against a real backend, each with their own copy of the reaction
 * modules. Ada and Noor are in the room. After each step the test polls until all three chats show
 * what they should, so changes reach the other chats through the live feed.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('./reaction')),
  ...(await import('./reactions')),
  ...(await import('./reactionsData')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/rooms/roomsData')),
  ...(await import('@/rooms/members')),
  ...(await import('@/rooms/people/blocks')),
}));

const nothing = { place: false, glow: false, activity: false, battery: false };

it('shows a reaction to the whole room at once, its change and its end, and nothing to a stranger or to who blocks', async ({
  backend,
  ada,
  noor,
  stranger,
}) => {
  const room = (await ada.createRoom('Home', 'friends', nothing)).id;
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
  const member = (await ada.roomPeople(room)).find(({ userId }) => userId === ada.id);
  const { id } = await ada.sendMessage(room, member?.memberId ?? '', 'Hello');

  const chats = [ada, noor, stranger].map((person) => {
    // The cache is stubbed, so what a chat shows can only come from the backend or from its own
    // reactions.
    const calls = { ...person, readCachedReactions: async () => [], saveCachedReactions: async () => {} };
    const reactions = person.createReactions(room, person.id, calls);
    const release = reactions.start();
    reactions.follow([id]);
    const shown = () => person.reactionsLabel(reactions.groups.get().get(id) ?? []).replace('Reactions: ', '');
    return { ...reactions, release, shown };
  });
  const all = () => chats.map(({ shown }) => shown());
  const [ofAda, ofNoor] = chats;
  ofAda?.react(id, '👍');
  await expect.poll(all).toEqual(['👍 1', '👍 1', '']);
  // Noor's 👍 makes two and Ada's change to ❤️ takes hers away, which leaves one of each.
  ofNoor?.react(id, '👍');
  ofAda?.react(id, '❤️');
  await expect.poll(all).toEqual(['👍 1, ❤️ 1', '👍 1, ❤️ 1', '']);
  // The same emoji again takes it back.
  ofNoor?.react(id, '👍');
  await expect.poll(all).toEqual(['❤️ 1', '❤️ 1', '']);
  await expect(stranger.setReaction(id, '👍')).rejects.toMatchObject({ code: '42501' });
  // Noor loses sight of Ada's ❤️, while Ada still sees her own.
  await noor.blockPerson(ada.id);
  await expect.poll(all).toEqual(['❤️ 1', '', '']);
  for (const { release } of chats) release();
});
