import { report, reported } from '@/backend/client/report';
import { markDelivered } from '@/backend/data/delivered';
import { notifications } from '@/platform/background/notifications';
import { tasks } from '@/platform/background/tasks';
import type { Delivery } from '@/platform/background/tasks.types';
import { clearByPush } from './clearChat';
import { finishedRings } from './finishedRings';
import { isMessagePush, pushData, type RawPush, senderOf } from './pushData';

/*
 * Acts on import: a phone that wakes the app for a push runs the scripts and looks for the task right away.
 */

export const DELIVERY_TASK = 'velmora-delivered';

/**
 * Takes a ring away that is over, also when word of that came first. Where the phone itself shows that it was missed, that
 * stands in the ring's place already.
 */
async function endRing(data: RawPush) {
  const { kind, ringId, callKey, tag, channelId } = data;
  const userId = senderOf(data);
  if (typeof ringId !== 'string' || !userId || typeof tag !== 'string') return;
  if (kind === 'call-cancel') finishedRings.cancel(ringId, userId);
  const isLate = kind === 'call' && finishedRings.has(ringId, { userId, callKey: String(callKey) });
  if (isLate || (kind === 'call-cancel' && channelId === undefined)) await notifications.dismiss(tag);
}

/** Tells the others that their message has reached this phone, and takes away what is no longer true. */
async function run(delivery: Delivery) {
  if (!delivery.ok) return;
  try {
    const data = pushData(delivery.data);
    await endRing(data);
    await clearByPush(data);
    if (isMessagePush(data) && data.roomId) await markDelivered(data.roomId);
  } catch (error) {
    report(error, 'delivery.task');
  }
}

try {
  tasks.defineBackground(DELIVERY_TASK, run);
  notifications.runInBackground(DELIVERY_TASK).catch(reported('delivery.register'));
} catch (error) {
  report(error, 'delivery.define');
}
