import { report, reported } from '@/backend/client/report';
import { markDelivered } from '@/backend/data/delivered';
import { notifications } from '@/platform/background/notifications';
import { tasks } from '@/platform/background/tasks';
import type { Delivery } from '@/platform/background/tasks.types';
import { clearByPush } from './clearChat';
import { isMessagePush, pushData } from './pushData';

/*
 * Acts on import: a phone that wakes the app for a push runs the scripts and looks for the task right away.
 */

export const DELIVERY_TASK = 'velmora-delivered';

/** Tells the others that their message has reached this phone, and takes away what is no longer true. */
async function run(delivery: Delivery) {
  if (!delivery.ok) return;
  try {
    const data = pushData(delivery.data);
    if (data.kind === 'call-cancel' && typeof data.tag === 'string') await notifications.dismiss(data.tag);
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
