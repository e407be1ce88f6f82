/*
 * Tests the paged list of calls and the live feed of new ones. Calls are written straight into the
 * database by the `write` fixture and then read back as Ada or Noor, so the queries and filters
 * run for real.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

/**
 * Writes $5 calls, the first a minute ago and each further one a minute older, so those of one
 * batch have distinct times to sort by.
 */
const WRITE = `
  insert into messages (constellation_id, sender_user_id, kind, body, call_media, call_outcome, call_cancelled,
    call_started_at, call_people, call_group)
  select $1, $2, 'system', 'Call', 'audio', $3, $4, now() - n * interval '1 minute', '{}', false
  from generate_series(1, $5::int) n`;
type Call = [roomId: string, by: string, outcome: string, cancelled: boolean, count: number];

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./callLines')),
  ...(await import('@/rooms/roomsData')),
})).extend(
  'write',
  ({ backend: { db } }) =>
    (...call: Call) =>
      db.query(WRITE, call),
);
const consent = { place: false, glow: false, activity: false, battery: false };

it('reads calls in pages, without those of left-out rooms, and tells missed ones from cancelled ones', async ({
  backend,
  ada,
  noor,
  write,
}) => {
  const [home, us] = await Promise.all([
    ada.createRoom('Home', 'friends', consent),
    ada.createRoom('Us', 'couple', consent),
  ]);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [home.id, noor.id]);
  await write(home.id, noor.id, 'missed', false, 29);
  await write(home.id, noor.id, 'missed', true, 1);
  await write(home.id, ada.id, 'completed', false, 4);
  await write(us.id, ada.id, 'completed', false, 2);

  // Home holds 29 + 1 + 4 = 34 calls, and the two of Us stay out. The second page begins with the
  // call that ended the first, so ids are counted in a set.
  const outside = [us.id];
  const first = await ada.listCalls(ada.id, 'all', { outside });
  const older = await ada.listCalls(ada.id, 'all', { outside, before: first.at(-1)?.log.startedAt ?? '' });
  expect([first.length, new Set([...first, ...older].map(({ id }) => id)).size]).toEqual([ada.CALL_PAGE, 34]);
  expect(await ada.listCalls(ada.id, 'missed', { outside })).toHaveLength(29);
  expect(await ada.listCalls(ada.id, 'outgoing', { outside })).toHaveLength(4);
  // Noor made all the missed calls herself, so none of them counts as missed for her.
  expect(await noor.listCalls(noor.id, 'missed')).toHaveLength(0);
});

it('hears the calls of the rooms that it names, and no others', async ({ ada, write }) => {
  const [walks, trip, us] = [
    await ada.createRoom('Walks', 'friends', consent),
    await ada.createRoom('Trip', 'friends', consent),
    await ada.createRoom('Us', 'friends', consent),
  ];
  const heard: string[] = [];
  const onGap = vi.fn<() => void>();
  const rooms = ada.heardRooms([walks.id, trip.id]);
  const stop = ada.onCallLine({ rooms, onCall: ({ roomId }) => heard.push(roomId), onGap });
  // The first gap tells that the feed has joined. A call written before that might go unheard.
  await vi.waitFor(() => expect(onGap).toHaveBeenCalledOnce());
  // The room that isn't named goes first, so if its call were heard, it would stand in the list
  // before the others.
  for (const { id } of [us, walks, trip]) await write(id, ada.id, 'completed', false, 1);
  await vi.waitFor(() => expect(heard).toEqual([walks.id, trip.id]));
  stop();
});
