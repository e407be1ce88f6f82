import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { arrive } from '@/testing/people';
import { startBackend, type Backend } from '../../../local/backend';
import { realtimeSocket } from './realtimeSocket';

const modules = async () => ({
  ...(await import('./supabase')),
  ...(await import('./channels')),
  ...(await import('./ask')),
});

let backend: Backend;
let ada: Awaited<ReturnType<typeof arrive<Awaited<ReturnType<typeof modules>>>>>;
let noor: typeof ada;
let stranger: typeof ada;
let room: string;

beforeAll(async () => {
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  noor = await arrive(backend, 'Noor', modules);
  stranger = await arrive(backend, 'Sam', modules);
  const nothing = { p_place: false, p_glow: false, p_activity: false, p_battery: false };
  const [made] = await ada.ask(
    ada.supabase.rpc('create_constellation', { p_name: 'Home', p_kind: 'friends', ...nothing }),
  );
  room = made?.constellation_id ?? '';
  await backend.db.query('select private.enter_room($1, $2, false, false, false, false, false)', [room, noor.id]);
});
afterAll(async () => {
  for (const person of [ada, noor, stranger]) await person?.leave();
  await backend.close();
});

it('relays a signal to the other members, and lets nobody listen at their inbox', async () => {
  const heard = vi.fn<(message: { payload: unknown }) => void>();
  const inbox = noor.inboxChannel(`typing:${room}`, noor.id).on('broadcast', { event: 'typing' }, heard);
  await noor.joinPrivateReady(inbox);
  expect(await ada.relay(`typing:${room}`, 'typing', { name: 'Ada' })).toBe(1);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
  expect(heard.mock.calls[0]?.[0]).toMatchObject({ payload: { name: 'Ada', userId: ada.id } });

  const statuses: string[] = [];
  const spied = stranger.inboxChannel(`typing:${room}`, noor.id);
  const joined = stranger.joinPrivateReady(spied, { onStatus: (status) => statuses.push(status) });
  await expect(joined).rejects.toThrow('channel_channel_error');
  expect(statuses).toEqual(['CHANNEL_ERROR']);
  await expect(stranger.relay(`typing:${room}`, 'typing', {})).rejects.toMatchObject({ code: '42501', status: 403 });
});

it('hears again after a pause', async () => {
  const heard = vi.fn<(message: { payload: unknown }) => void>();
  await ada.joinPrivateReady(ada.inboxChannel(`typing:${room}`, ada.id).on('broadcast', { event: 'typing' }, heard));
  const socket = realtimeSocket(ada.supabase.realtime);
  socket.disconnect();
  await vi.waitFor(() => expect(ada.supabase.realtime.connectionState()).toBe('closed'));
  socket.reconnect();
  await vi.waitFor(async () => {
    await noor.relay(`typing:${room}`, 'typing', {});
    expect(heard).toHaveBeenCalled();
  });
});

it('fails a join that takes too long, and one whose channel was removed meanwhile', async () => {
  await expect(ada.joinPrivateReady(ada.inboxChannel('late', ada.id), { timeoutMs: 0 })).rejects.toThrow(
    'channel_join_timeout',
  );
  const removed = ada.inboxChannel('gone', ada.id);
  const joined = ada.joinPrivateReady(removed);
  void ada.supabase.removeChannel(removed);
  await expect(joined).rejects.toThrow(`realtime:gone@${ada.id} was closed before it was joined.`);
});

it('answers at once that there is no network, with status 0', async () => {
  const fetching = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  await expect(ada.ask(ada.supabase.from('memberships').select('id'))).rejects.toMatchObject({
    message: expect.stringContaining('fetch failed'),
    status: 0,
  });
  expect(fetching).toHaveBeenCalledOnce();
  fetching.mockRestore();
});

it('forgets a session without asking, and no refresh under way brings it back', async () => {
  const refreshed = stranger.supabase.auth.refreshSession();
  await stranger.forgetSession();
  await refreshed;
  expect((await stranger.supabase.auth.getSession()).data.session).toBeNull();
});
