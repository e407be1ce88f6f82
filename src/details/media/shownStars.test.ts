/*
 * Checks that a message on a user's own hidden list is missing both from their stars and from the
 * history read for a copy of the chat. It runs the functions against a test backend and the user's
 * kept storage.
 */
import { expect } from 'vitest';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./shownStars')),
  ...(await import('../export/exportChat')),
  ...(await import('@/backend/data/messages')),
  ...(await import('@/platform/kept/storage')),
  ...(await import('@/rooms/stars/starsData')),
}));

it('leaves out of the stars and the copy of a chat what the user has deleted there for themselves', async ({
  backend,
  ada,
  noor,
}) => {
  const home = await room(backend.db, 'friends', [ada, noor]);
  const write = async (body: string) => (await ada.sendMessage(home.id, home.member[ada.id] ?? '', body)).id;
  const [kept, deleted] = [await write('kept'), await write('deleted')];
  // Both messages are starred, so only the hidden list can explain why one of them is missing.
  for (const id of [kept, deleted]) await ada.starMessage(home.id, id);
  // The list is written straight to storage as a JSON array of message ids, so this key and shape
  // must stay what the readers of hidden messages expect.
  await ada.storage.write(`velmora.hidden.${home.id}`, JSON.stringify([deleted]));
  expect((await ada.shownStars()).map(({ body }) => body)).toEqual(['kept']);
  expect((await ada.readHistory(home.id)).messages.map(({ body }) => body)).toEqual(['kept']);
});
