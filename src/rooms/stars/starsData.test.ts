/*
 * Runs the star calls as two people against a backend, together with the calls that make rooms and
 * messages. One test follows a few stars through listing, repeating, refusal and removal, so its
 * later steps depend on the earlier ones.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

/**
 * The exports are merged into one object, so a name exported twice would be taken from the later
 * module.
 */
const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./starsData')),
  ...(await import('@/backend/data/messages')),
  ...(await import('../roomsData')),
  ...(await import('../members')),
}));

it('keeps the stars of each person for themselves, newest first, while their messages stand', async ({ ada, noor }) => {
  const nothing = { place: false, glow: false, activity: false, battery: false };
  const rooms = await Promise.all(['Home', 'Work'].map((name) => ada.createRoom(name, 'friends', nothing)));
  const [home = '', work = ''] = rooms.map(({ id }) => id);
  const write = async (room: string, body: string) => {
    // Nobody else joins Ada's rooms, so the first person listed is Ada herself.
    const me = (await ada.roomPeople(room))[0]?.memberId ?? '';
    return (await ada.sendMessage(room, me, body)).id;
  };
  // The awaits run one after another, but the stars are set in the order two, one, three. Newest
  // first therefore gives three, one, two, which differs from the order of writing.
  const [first, second, elsewhere] = [await write(home, 'one'), await write(home, 'two'), await write(work, 'three')];
  await ada.starMessage(home, second);
  await ada.starMessage(home, first);
  await ada.starMessage(home, first); // as from a second phone
  await ada.starMessage(work, elsewhere);
  const bodies = async (room?: string) => (await ada.listStarred(room)).map(({ body }) => body);
  expect(await bodies()).toEqual(['three', 'one', 'two']);
  expect(await bodies(home)).toEqual(['one', 'two']);
  expect(await noor.listStarred()).toEqual([]);
  // 42501 is PostgreSQL's code for insufficient privilege. starMessage swallows only a star that
  // is already there, so this reaches the caller.
  await expect(noor.starMessage(home, first)).rejects.toMatchObject({ code: '42501' });
  await ada.unstarMessage(second);
  // The other way out of the list: listStarred leaves out messages that have a deleted_at.
  await ada.deleteMessageForEveryone(first);
  expect(await bodies(home)).toEqual([]);
});
