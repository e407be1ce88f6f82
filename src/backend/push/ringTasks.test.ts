/*
 * Follows one direct call from the push to the refusal, through a backend with a database. A
 * stranger's wake is refused and reported, then Ada's reaches Noor's phone, where the push is read
 * back as a ring and declined without a screen. The steps lean on each other: the token is
 * registered before the wake, and Ada has joined her inbox before Noor declines, so that she is
 * there to hear it.
 */
import { expect, vi } from 'vitest';
import type { WakeBody } from '@/backend/models/push';
import { withPeople } from '@/testing/people';
import { room } from '../../../supabase/tests/kit';

const it = withPeople(['Ada', 'Noor', 'Stranger'], async () => ({
  ...(await import('@/backend/client/channels')),
  ...(await import('./finishedRings')),
  ...(await import('./ringPush')),
  ...(await import('./ringTasks')),
  ...(await import('./wake')),
}));

const { Response: RealResponse } = globalThis;

it('wakes the phone that a call is for, which can decline it without a screen', async ({
  backend,
  ada,
  noor,
  stranger,
}) => {
  const { id: roomId } = await room(backend.db, 'direct', [ada, noor]);
  await noor.supabase.rpc('register_push_token', { p_token: 'the phone of Noor' });
  const call: WakeBody = {
    kind: 'call',
    roomId,
    to: [noor.id],
    callKey: ada.directKey(ada.id, noor.id),
    mode: 'direct',
    media: 'audio',
    ringId: 'ring-1',
    title: 'Ada',
    line: 'is calling you',
  };
  const told = vi.spyOn(console, 'error').mockReturnValue();
  // Under the swapped global an `instanceof Response` check would fail, so the 403 in the report
  // shows that a refusal is read by its `status` and `text` alone.
  vi.stubGlobal('Response', class {}); // a phone's answers are of another class
  expect(await stranger.wake(call)).toBe(0);
  vi.stubGlobal('Response', RealResponse);
  expect(told).toHaveBeenCalledWith(
    '[velmora] push.wake:',
    expect.objectContaining({ message: expect.stringMatching(/^ring refused: 403 .*not_allowed/) }),
  );
  expect(await ada.wake(call)).toBe(1);

  const pushes = await (await fetch(`${backend.url}/local/pushes.json?to=${noor.id}`)).json();
  // `ringFromPush` works out the call key from Noor's side, and it matches Ada's because
  // `directKey` sorts the two ids.
  const ring = noor.ringFromPush(pushes[0].data, noor.id);
  expect(ring).toMatchObject({ roomId, wire: { ringId: 'ring-1', userId: ada.id, name: 'Ada', callKind: 'audio' } });

  const heard = vi.fn<(message: { payload: unknown }) => void>();
  await ada.joinPrivateReady(ada.inboxChannel(`ring:${roomId}`, ada.id).on('broadcast', { event: 'ring' }, heard));
  // Without a `ringId` this one returns before it finishes or sends anything.
  await noor.declineFromNotification({ roomId });
  await noor.declineFromNotification({ roomId, ringId: 'ring-1', from: ada.id, callKey: call.callKey });
  expect(noor.finishedRings.has('ring-1')).toBe(true);
  await vi.waitFor(() => expect(heard).toHaveBeenCalledOnce());
  expect(heard.mock.calls[0]?.[0].payload).toMatchObject({ kind: 'decline', ringId: 'ring-1', userId: noor.id });

  // Signed out, there is no user id to decline with, so the call returns before `finish`.
  await noor.supabase.auth.signOut();
  await noor.declineFromNotification({ roomId, ringId: 'ring-2' });
  expect(noor.finishedRings.has('ring-2')).toBe(false);
});
