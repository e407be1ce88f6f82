/*
 * Follows rings through the background delivery task, in one sequence whose steps build on each
 * other: a ring's fate depends on the cancels that came before it.
 */
import { expect, it, vi } from 'vitest';
import { notifications } from '@/platform/background/notifications';
import { deliver } from '@/platform/background/tasks.web';

vi.mock('@/backend/data/delivered', () => ({ markDelivered: async () => {} }));

it('takes the notification of a call away when it rings no more, but not word that it was missed', async () => {
  const { DELIVERY_TASK } = await import('./deliveryTask');
  const dismiss = vi.spyOn(notifications, 'dismiss').mockResolvedValue();
  const post = vi.spyOn(notifications, 'post').mockResolvedValue();
  const push = async (kind: string, ringId: string, more = {}) => {
    dismiss.mockClear();
    const call = { kind, ringId, tag: `call-${ringId}`, roomId: 'home', sender: 'ada', callKey: 'group:home', ...more };
    // As the phone hands over a push that is data alone.
    await deliver(DELIVERY_TASK, { ok: true, data: { data: { dataString: null, ...call }, notification: null } });
    return dismiss.mock.calls.flat();
  };
  const shown = { channelId: 'calls_v2' };
  expect(await push('call', 'one', shown)).toEqual([]);
  expect(await push('message', 'one')).toEqual([]);
  expect(await push('call-cancel', 'one')).toEqual(['call-one']);
  // A cancel that names a channel is itself the word of a missed call and has replaced the ring
  // under the same tag, so nothing is dismissed.
  expect(await push('call-cancel', 'two', { channelId: 'messages_v3' })).toEqual([]);
  expect(await push('call', 'two', { ...shown, sender: 'noor' })).toEqual([]); // the id alone silences nobody
  // The last cancel kept is that of `two` by now, so it is the list of finished rings that still
  // knows `one`.
  expect(await push('call', 'one', shown)).toEqual(['call-one']); // its cancel has overtaken it
  expect(post).not.toHaveBeenCalled();
  // The late ring has covered the missed call, which is posted again under the same id instead of
  // being dismissed.
  expect(await push('call', 'two', shown)).toEqual([]);
  expect(post).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: 'call-two', channel: 'messages_v3' }));
});
