import { report, reported } from '@/backend/client/report';
import { markDelivered } from '@/backend/data/delivered';
import { readMark } from '@/backend/data/owner';
import { fieldsIn } from '@/backend/models/fields';
import { notifications } from '@/platform/background/notifications';
import { tasks } from '@/platform/background/tasks';
import type { Delivery } from '@/platform/background/tasks.types';
import { storage } from '@/platform/kept/storage';
import { clearByPush } from './clearChat';
import { finishedRings } from './finishedRings';
import { isMessagePush, POSTED, pushData, type RawPush, senderOf } from './pushData';

/*
 * Acts on import: a phone that wakes the app for a push runs the scripts and looks for the task right away.
 */

export const DELIVERY_TASK = 'velmora-delivered';

/** The push that called a ring off last. It is kept, for the phone may end the app before the ring itself comes. */
const CALLED_OFF = 'velmora.ring.calledOff';
let calledOff: RawPush | null = null;

/**
 * Takes the notification of a ring away once the ring is over, also when the push that says so came first. A push that tells
 * of a missed call has taken the ring's place by itself.
 */
async function endRing(data: RawPush) {
  const { kind, ringId, callKey, tag, channelId } = data;
  const userId = senderOf(data);
  if (typeof ringId !== 'string' || !userId || typeof tag !== 'string') return;
  if (kind === 'call-cancel') {
    calledOff = data;
    finishedRings.cancel(ringId, userId);
    if (await readMark()) await storage.write(CALLED_OFF, JSON.stringify(data)); // it goes with whoever is signed in
    if (channelId === undefined) await notifications.dismiss(tag);
  } else if (kind === 'call') {
    const [isOver, before] = [finishedRings.has(ringId, { userId, callKey: String(callKey) }), calledOff];
    const last = before ?? fieldsIn(await storage.read(CALLED_OFF));
    if (calledOff !== before) return; // it came in its turn, and was called off since
    const isLate = last.ringId === ringId && senderOf(last) === userId;
    if (isLate && typeof last.channelId === 'string') return showAgain(tag, last.channelId, last);
    if (isLate || isOver) await notifications.dismiss(tag);
  }
}

/** Tells again of a missed call: its ring came late, and took the place of that notification. */
const showAgain = (id: string, channel: string, data: RawPush) =>
  notifications.post({
    id,
    channel,
    title: String(data.title),
    body: String(data.message),
    data: { ...data, style: POSTED },
  });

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
