import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { timeOf } from '@/backend/models/time';
import { arrive } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

const modules = async () => ({
  ...(await import('./messages')),
  ...(await import('./unread')),
  ...(await import('./chatPrefs')),
  ...(await import('@/rooms/commonRooms')),
  ...(await import('./delivered')),
  ...(await import('@/backend/client/ask')),
});
type Person = Awaited<ReturnType<typeof arrive<Awaited<ReturnType<typeof modules>>>>>;

let backend: Backend;
let ada: Person;
let noor: Person;
let stranger: Person;
let room: string;
let adaInRoom: string;
const calls: string[] = [];

beforeAll(async () => {
  backend = await startBackend();
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', (...[to, init]: Parameters<typeof fetch>) => {
    calls.push(new URL(String(to)).pathname.replace('/rest/v1/rpc/', ''));
    return fetch(to, init);
  });
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
  const nothing = { p_place: false, p_glow: false, p_activity: false, p_battery: false };
  const [made] = await ada.ask(
    ada.supabase.rpc('create_constellation', { p_name: 'Home', p_kind: 'friends', ...nothing }),
  );
  room = made?.constellation_id ?? '';
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
  const mine = ada.supabase.from('memberships').select('id').eq('constellation_id', room).eq('user_id', ada.id);
  adaInRoom = (await ada.ask(mine.single())).id;
});
afterAll(async () => {
  for (const person of [ada, noor, stranger]) await person?.leave();
  vi.unstubAllGlobals();
  await backend.close();
});

it('counts what others wrote until it is read', async () => {
  const { id: first } = await ada.sendMessage(room, adaInRoom, 'one');
  const { id: last } = await ada.sendMessage(room, adaInRoom, 'two');
  const unread = async (person: Person) => (await person.readUnread()).get(room);
  const latest = { lastId: last, lastBody: 'two', kind: 'friends', badge: 'groups' };
  expect(await unread(noor)).toMatchObject({ ...latest, unread: 2, lastMine: false });
  expect(await unread(ada)).toMatchObject({ ...latest, unread: 0, lastMine: true });
  await noor.markRoomRead(room, first);
  expect(await unread(noor)).toMatchObject({ unread: 1 });
  await noor.markRoomRead(room, last);
  expect(await unread(noor)).toMatchObject({ unread: 0 });
  expect(await stranger.readUnread()).toEqual(new Map());
  await expect(stranger.markRoomRead(room, last)).rejects.toMatchObject({ code: '42501' });
});

it('keeps each member their own choices for a chat, and the time messages stay for all', async () => {
  expect(await noor.readChatPrefs(room)).toEqual({ muted: false, clearedBefore: null, available: true });
  await noor.setChatMuted(room, true);
  const clearedBefore = await noor.clearChat(room);
  expect(await noor.readChatPrefs(room)).toEqual({ muted: true, clearedBefore, available: true });
  expect(await ada.readChatPrefs(room)).toMatchObject({ muted: false, clearedBefore: null });

  await ada.setDisappearing(room, 86_400);
  expect(await noor.readDisappearing(room)).toBe(86_400);
  expect(await stranger.readDisappearing(room)).toBeNull();
  await expect(noor.setDisappearing(room, null)).rejects.toMatchObject({ message: 'admins_change_this' });
  const { id, createdAt } = await ada.sendMessage(room, adaInRoom, 'Gone tomorrow');
  const last = (await noor.readUnread()).get(room);
  expect([last?.lastId, timeOf(last?.lastExpiresAt) - timeOf(createdAt)]).toEqual([id, 86_400_000]);
});

it('names the rooms that another person is in too', async () => {
  const elsewhere = crypto.randomUUID();
  expect(await ada.commonRoomIds(noor.id, [room, elsewhere])).toEqual([room]);
  expect(await ada.commonRoomIds(stranger.id, [room])).toEqual([]);
});

it('marks a room as delivered once for all that arrives within a moment', async () => {
  const marks = () => calls.filter((call) => call === 'mark_room_delivered').length;
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  for (let arrivals = 0; arrivals < 5; arrivals++) {
    noor.noteArrival(room);
    vi.advanceTimersByTime(299);
  }
  expect(marks()).toBe(0);
  vi.advanceTimersByTime(5);
  vi.useRealTimers();
  await vi.waitFor(() => expect(marks()).toBe(1));
  const receipt = () => ada.ask(ada.supabase.rpc('room_receipts', { p_room: room }));
  const [newest] = (await noor.listMessages(room)).reverse();
  await vi.waitFor(async () => expect(await receipt()).toMatchObject([{ delivered_id: newest?.id }]));
});

it('does without what an older backend lacks', async () => {
  await backend.db.exec(`
    alter function public.my_unread_rooms() rename to my_unread;
    alter function public.mark_room_read(uuid, uuid) rename to later`);
  calls.length = 0;
  expect((await noor.readUnread()).has(room)).toBe(true);
  expect((await noor.readUnread()).has(room)).toBe(true);
  expect(calls).toEqual(['my_unread_rooms', 'my_unread', 'my_unread']);
  await noor.markRoomRead(room, crypto.randomUUID());

  await backend.db.exec(`
    alter function public.my_unread() rename to later_too;
    alter table public.chat_prefs rename to later;
    alter table public.constellations rename column disappear_seconds to later`);
  expect(await noor.readUnread()).toEqual(new Map());
  expect(await noor.readChatPrefs(room)).toEqual({ muted: false, clearedBefore: null, available: false });
  expect(await noor.readDisappearing(room)).toBeNull();
});
