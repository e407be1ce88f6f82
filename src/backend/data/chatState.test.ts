/*
 * Runs the functions for unread counts, chat choices and receipts as several people against a test
 * backend, and reads as one person what another has changed. The room lasts for the whole file, so
 * messages and settings of one test are still there in the next. The order of the tests therefore
 * matters: the last one renames parts of the schema and doesn't put them back.
 */
import { expect, vi } from 'vitest';
import { timeOf } from '@/backend/models/time';
import { type Person, withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const modules = async () => ({
  ...(await import('./messages')),
  ...(await import('./unread')),
  ...(await import('./chatPrefs')),
  ...(await import('@/rooms/commonRooms')),
  ...(await import('./delivered')),
  ...(await import('@/backend/client/ask')),
});
const it = withPeople(['Ada', 'Noor', 'Stranger'], modules)
  .extend('home', { scope: 'file' }, ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]))
  .extend('adaInRoom', { scope: 'file' }, ({ ada, home }) => home.member[ada.id] ?? '');

const calls: string[] = [];

/**
 * Taken before the stub replaces it; otherwise the stub would call itself without end.
 */
const { fetch } = globalThis;
vi.stubGlobal('fetch', (...[to, init]: Parameters<typeof fetch>) => {
  // A procedure is noted by its bare name, `/rest/v1/rpc/my_unread` as `my_unread`, and a table by
  // its whole path.
  calls.push(new URL(String(to)).pathname.replace('/rest/v1/rpc/', ''));
  return fetch(to, init);
});

it('counts what others wrote until it is read', async ({ ada, noor, stranger, home, adaInRoom }) => {
  const { id: first } = await ada.sendMessage(home.id, adaInRoom, 'one');
  const { id: last } = await ada.sendMessage(home.id, adaInRoom, 'two');
  const unread = async (person: Person<typeof modules>) => (await person.readUnread()).get(home.id);
  const latest = { lastId: last, lastBody: 'two', kind: 'friends', badge: 'groups' };
  expect(await unread(noor)).toMatchObject({ ...latest, unread: 2, lastMine: false });
  expect(await unread(ada)).toMatchObject({ ...latest, unread: 0, lastMine: true });
  // Reads up to the first of Ada's two messages, which leaves one unread.
  await noor.markRoomRead(home.id, first);
  expect(await unread(noor)).toMatchObject({ unread: 1 });
  await noor.markRoomRead(home.id, last);
  expect(await unread(noor)).toMatchObject({ unread: 0 });
  // To somebody outside the room reading shows nothing, while marking is refused with Postgres's
  // code for a missing privilege.
  expect(await stranger.readUnread()).toEqual(new Map());
  await expect(stranger.markRoomRead(home.id, last)).rejects.toMatchObject({ code: '42501' });
});

it('keeps each member their own choices for a chat, and the time messages stay for all', async ({
  ada,
  noor,
  stranger,
  home,
  adaInRoom,
}) => {
  expect(await noor.readChatPrefs(home.id)).toEqual({ muted: false, clearedBefore: null, available: true });
  await noor.setChatMuted(home.id, true);
  const clearedBefore = await noor.clearChat(home.id);
  expect(await noor.readChatPrefs(home.id)).toEqual({ muted: true, clearedBefore, available: true });
  expect(await ada.readChatPrefs(home.id)).toMatchObject({ muted: false, clearedBefore: null });

  await ada.setDisappearing(home.id, 86_400);
  expect(await noor.readDisappearing(home.id)).toBe(86_400);
  expect(await stranger.readDisappearing(home.id)).toBeNull();
  await expect(noor.setDisappearing(home.id, null)).rejects.toMatchObject({ message: 'admins_change_this' });
  // Sent after the 86,400 seconds were set, so it expires that much later than it was written:
  // 86,400 × 1,000 ms.
  const { id, createdAt } = await ada.sendMessage(home.id, adaInRoom, 'Gone tomorrow');
  const last = (await noor.readUnread()).get(home.id);
  expect([last?.lastId, timeOf(last?.lastExpiresAt) - timeOf(createdAt)]).toEqual([id, 86_400_000]);
});

it('names the rooms that another person is in too', async ({ ada, noor, stranger, home }) => {
  const elsewhere = crypto.randomUUID();
  expect(await ada.commonRoomIds(noor.id, [home.id, elsewhere])).toEqual([home.id]);
  expect(await ada.commonRoomIds(stranger.id, [home.id])).toEqual([]);
});

it('marks a room as delivered once for all that arrives within a moment', async ({ ada, noor, home }) => {
  const marks = () => calls.filter((call) => call === 'mark_room_delivered').length;
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // The first arrival starts the wait of 1,500 ms and later ones don't extend it. Five steps of
  // 299 ms make 1,495, just short of it; the 5 ms below complete it.
  for (let arrivals = 0; arrivals < 5; arrivals++) {
    noor.noteArrival(home.id);
    vi.advanceTimersByTime(299);
  }
  expect(marks()).toBe(0);
  vi.advanceTimersByTime(5);
  vi.useRealTimers();
  await vi.waitFor(() => expect(marks()).toBe(1));
  const receipt = () => ada.ask(ada.supabase.rpc('room_receipts', { p_room: home.id }));
  // The list runs from oldest to newest, so the first after reversing is the message that the
  // receipt must name.
  const [newest] = (await noor.listMessages(home.id)).reverse();
  await vi.waitFor(async () => expect(await receipt()).toMatchObject([{ delivered_id: newest?.id }]));
});

it('does without what an older backend lacks', async ({ backend, noor, home }) => {
  await backend.db.exec(`
    alter function public.my_unread_rooms() rename to my_unread;
    alter function public.mark_room_read(uuid, uuid) rename to later`);
  calls.length = 0;
  expect((await noor.readUnread()).has(home.id)).toBe(true);
  expect((await noor.readUnread()).has(home.id)).toBe(true);
  // The first read tries the newer procedure and falls back to the older one. The second goes
  // straight to the older, so the lack is remembered.
  expect(calls).toEqual(['my_unread_rooms', 'my_unread', 'my_unread']);
  // Must not reject, although the procedure that it needs has been renamed.
  await noor.markRoomRead(home.id, crypto.randomUUID());

  await backend.db.exec(`
    alter function public.my_unread() rename to later_too;
    alter table public.chat_prefs rename to later;
    alter table public.constellations rename column disappear_seconds to later`);
  expect(await noor.readUnread()).toEqual(new Map());
  expect(await noor.readChatPrefs(home.id)).toEqual({ muted: false, clearedBefore: null, available: false });
  expect(await noor.readDisappearing(home.id)).toBeNull();
});
