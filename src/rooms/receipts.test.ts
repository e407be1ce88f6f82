/*
 * Follows one message between two people of a room: first delivered, then read, then with the
 * reader's receipts switched off. A second test takes the procedures away from the backend and
 * expects quiet fallbacks instead of errors. The calls build on each other, so their order
 * matters.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';

const it = withPeople(['Ada', 'Noor'], async () => ({
  ...(await import('./receipts')),
  ...(await import('./roomsData')),
  ...(await import('./members')),
  ...(await import('@/backend/client/ask')),
  ...(await import('@/backend/data/unread')),
}));

it('tells how far the others have received and read a room, unless somebody keeps that to themselves', async ({
  backend,
  ada,
  noor,
}) => {
  const consent = { place: false, glow: false, activity: false, battery: false };
  const { id: room } = await ada.createRoom('Home', 'friends', consent);
  await backend.db.query('select private.enter_room($1, $2, true, true, true, false)', [room, noor.id]);
  const [mine] = await ada.roomPeople(room);
  const message = { constellation_id: room, sender_member_id: mine?.memberId ?? '', kind: 'text', body: 'Hello' };
  const sent = ada.supabase.from('messages').insert(message).select('id, created_at').single();
  const { id, created_at: at } = await ada.ask(sent);

  await noor.markDeliveredEverywhere();
  const [joined] = (await backend.db.query('select joined_at from memberships where user_id = $1', [noor.id])).rows;
  // Both times become milliseconds, so that two spellings of one moment compare equal. The list
  // holds the guest alone: the asker's own marks aren't in it.
  expect((await ada.roomReceipts(room)).map((one) => ({ ...one, joinedAt: Date.parse(one.joinedAt ?? '') }))).toEqual([
    {
      userId: noor.id,
      joinedAt: Date.parse(String(joined?.joined_at)),
      delivered: { at, id },
      read: null,
      withheld: [],
    },
  ]);
  await noor.markRoomRead(room, id);
  expect(await ada.roomReceipts(room)).toMatchObject([{ read: { at, id } }]);

  // The entries are awaited from left to right: on before, then the switch answering its new
  // state, then off.
  expect([await noor.readReceiptsOn(), await noor.setReadReceipts(false), await noor.readReceiptsOn()]).toEqual([
    true,
    false,
    false,
  ]);
  // The mark was made while receipts were on, and is hidden all the same.
  expect(await ada.roomReceipts(room)).toMatchObject([{ read: null }]);
});

it('does without receipts where the backend has none', async ({ backend, ada }) => {
  const report = vi.spyOn(console, 'error');
  // Two functions can share the name `later` because their arguments differ. The third takes none,
  // like the second, and needs another name.
  await backend.db.exec(`
    alter function public.room_receipts(uuid) rename to later;
    alter function public.my_read_receipts() rename to later;
    alter function public.mark_delivered_everywhere() rename to later_too`);
  expect(await ada.roomReceipts(crypto.randomUUID())).toEqual([]);
  expect(await ada.readReceiptsOn()).toBeNull();
  await ada.markDeliveredEverywhere();
  // A procedure that the backend lacks is expected, so it isn't reported either.
  expect(report).not.toHaveBeenCalled();
});
