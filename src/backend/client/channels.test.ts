/*
 * Tries the client's channels, calls and session against the backend that `withPeople` sets up.
 * Each person carries the functions of the imported modules, so `ada.relay` and `noor.relay` speak
 * for different users. The room `home` has Ada and Noor as members but not Stranger, and is made
 * once for the file, so several tests use its topic.
 */
import { expect, vi } from 'vitest';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';
import { realtimeSocket } from './realtimeSocket';

const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('./supabase')),
  ...(await import('./channels')),
  ...(await import('./ask')),
})).extend('home', { scope: 'file' }, ({ backend, ada, noor }) => room(backend.db, 'friends', [ada, noor]));

it('relays a signal to the other members, and lets nobody listen at their inbox', async ({
  ada,
  noor,
  stranger,
  home,
}) => {
  const heard = vi.fn<(message: { payload: unknown }) => void>();
  const inbox = noor.inboxChannel(`typing:${home.id}`, noor.id).on('broadcast', { event: 'typing' }, heard);
  await noor.joinPrivateReady(inbox);
  expect(await ada.relay(`typing:${home.id}`, 'typing', { name: 'Ada' })).toBe(1);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
  // `relay` hands the payload on as Ada gave it, with a name alone, so the `userId` was added
  // behind that call.
  expect(heard.mock.calls[0]?.[0]).toMatchObject({ payload: { name: 'Ada', userId: ada.id } });

  const statuses: string[] = [];
  const spied = stranger.inboxChannel(`typing:${home.id}`, noor.id);
  const joined = stranger.joinPrivateReady(spied, { onStatus: (status) => statuses.push(status) });
  // The status is put in lower case behind `channel_`, which is why the word stands there twice.
  // `onStatus` hears it before the promise rejects, so the list is filled by the next line.
  await expect(joined).rejects.toThrow('channel_channel_error');
  expect(statuses).toEqual(['CHANNEL_ERROR']);
  await expect(stranger.relay(`typing:${home.id}`, 'typing', {})).rejects.toMatchObject({ code: '42501', status: 403 });
});

it('hears again after a pause', async ({ ada, noor, home }) => {
  const heard = vi.fn<(message: { payload: unknown }) => void>();
  await ada.joinPrivateReady(ada.inboxChannel(`typing:${home.id}`, ada.id).on('broadcast', { event: 'typing' }, heard));
  const socket = realtimeSocket(ada.supabase.realtime);
  socket.disconnect();
  await vi.waitFor(() => expect(ada.supabase.realtime.connectionState()).toBe('closed'));
  socket.reconnect();
  // A signal relayed before the channel has joined again reaches nobody and isn't repeated. So
  // every try sends a new one, and more than one may be heard.
  await vi.waitFor(async () => {
    await noor.relay(`typing:${home.id}`, 'typing', {});
    expect(heard).toHaveBeenCalled();
  });
});

it('fails a join that takes too long, and one whose channel was removed meanwhile', async ({ ada }) => {
  await expect(ada.joinPrivateReady(ada.inboxChannel('late', ada.id), { timeoutMs: 0 })).rejects.toThrow(
    'channel_join_timeout',
  );
  const removed = ada.inboxChannel('gone', ada.id);
  const joined = ada.joinPrivateReady(removed);
  // `joinPrivate` is still waiting for `setAuth` here. When it goes on, the channel is no longer
  // among `getChannels()`, and it throws instead of subscribing.
  void ada.supabase.removeChannel(removed);
  await expect(joined).rejects.toThrow(`realtime:gone@${ada.id} was closed before it was joined.`);
});

it('answers at once that there is no network, with status 0', async ({ ada }) => {
  const fetching = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  await expect(ada.ask(ada.supabase.from('memberships').select('id'))).rejects.toMatchObject({
    message: expect.stringContaining('fetch failed'),
    status: 0,
  });
  // One call means that the failure was passed on without another try.
  expect(fetching).toHaveBeenCalledOnce();
  fetching.mockRestore();
});

it('forgets a session without asking, and no refresh under way brings it back', async ({ stranger }) => {
  const refreshed = stranger.supabase.auth.refreshSession();
  await stranger.forgetSession();
  // The refresh began before the session was forgotten. Waiting for it gives a late answer the
  // chance to store a session, which the next line would find.
  await refreshed;
  expect((await stranger.supabase.auth.getSession()).data.session).toBeNull();
});
