import { expect } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./callLines')),
  ...(await import('@/rooms/roomsData')),
}));

it('reads calls in pages, without those of left-out rooms, and tells missed ones from cancelled ones', async ({
  backend,
  ada,
  noor,
}) => {
  const consent = { place: false, glow: false, activity: false, battery: false };
  const [home, us] = await Promise.all([
    ada.createRoom('Home', 'friends', consent),
    ada.createRoom('Us', 'couple', consent),
  ]);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, true)', [home.id, noor.id]);
  const write = (roomId: string, by: string, outcome: string, cancelled: boolean, count: number) =>
    backend.db.query(
      `insert into messages (constellation_id, sender_user_id, kind, body, call_media, call_outcome, call_cancelled,
         call_started_at, call_people, call_group)
       select $1, $2, 'system', 'Call', 'audio', $3, $4, now() - n * interval '1 minute', '{}', false
       from generate_series(1, $5::int) n`,
      [roomId, by, outcome, cancelled, count],
    );
  await write(home.id, noor.id, 'missed', false, 29);
  await write(home.id, noor.id, 'missed', true, 1);
  await write(home.id, ada.id, 'completed', false, 4);
  await write(us.id, ada.id, 'completed', false, 2);

  const outside = [us.id];
  const first = await ada.listCalls(ada.id, 'all', { outside });
  const older = await ada.listCalls(ada.id, 'all', { outside, before: first.at(-1)?.log.startedAt ?? '' });
  expect([first.length, new Set([...first, ...older].map(({ id }) => id)).size]).toEqual([ada.CALL_PAGE, 34]);
  expect(await ada.listCalls(ada.id, 'missed', { outside })).toHaveLength(29);
  expect(await ada.listCalls(ada.id, 'outgoing', { outside })).toHaveLength(4);
  expect(await noor.listCalls(noor.id, 'missed')).toHaveLength(0);
});
