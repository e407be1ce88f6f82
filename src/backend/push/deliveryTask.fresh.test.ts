import { expect, it, vi } from 'vitest';
import { notifications } from '@/platform/background/notifications';
import { deliver } from '@/platform/background/tasks.web';

vi.mock('@/backend/data/delivered', () => ({ markDelivered: async () => {} }));

it('takes the notification of a call away when it rings no more, by the tag that both pushes have', async () => {
  const { DELIVERY_TASK } = await import('./deliveryTask');
  const dismiss = vi.spyOn(notifications, 'dismiss').mockResolvedValue();
  for (const kind of ['call', 'message', 'call-cancel']) {
    // As the phone hands over a push that is data alone.
    const data = { dataString: null, kind, roomId: 'home', tag: `call-${kind}` };
    await deliver(DELIVERY_TASK, { ok: true, data: { data, notification: null } });
  }
  expect(dismiss.mock.calls).toEqual([['call-call-cancel']]);
});
