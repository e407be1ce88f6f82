import { notifications } from '@/platform/background/notifications';
import { RING_FOR_MS } from '@/backend/models/ring';
import type { Channel } from '@/platform/background/notifications.types';

export const CALL_CHANNEL = 'calls_v2';
export const MESSAGE_CHANNEL = 'messages_v3';
const QUIET_MESSAGE_CHANNEL = 'messages_v2';
const OLD_CALL_CHANNEL = 'calls';
const OLD_MESSAGE_CHANNEL = 'velmora';

const RINGTONE_SOUND = 'velmora_ringtone';
const MESSAGE_SOUND = 'velmora_message';

/** Milliseconds: pause, vibrate, pause, vibrate and so on. */
const RING_ROUND = [600, 400, 600, 1200];
const ringRounds = Math.floor(RING_FOR_MS / RING_ROUND.reduce((sum, ms) => sum + ms));
/** As long as a call rings, as the sound is: a phone plays both once. */
export const RING_VIBRATION = [0, ...Array.from({ length: ringRounds }, () => RING_ROUND).flat()];
const MESSAGE_VIBRATION = [0, 120];

/**
 * A phone never lets an app change the sound or the importance of a channel, so a new sound is a new channel. The old
 * ones stay for pushes that name them.
 */
const channels: Channel[] = [
  {
    id: CALL_CHANNEL,
    name: 'Calls',
    importance: 'max',
    sound: `${RINGTONE_SOUND}.wav`,
    vibration: RING_VIBRATION,
    vibrates: true,
    rings: true,
    isPublic: true,
  },
  {
    id: MESSAGE_CHANNEL,
    name: 'Messages and check-ins',
    importance: 'high',
    sound: `${MESSAGE_SOUND}.wav`,
    vibration: MESSAGE_VIBRATION,
    vibrates: true,
  },
  {
    id: QUIET_MESSAGE_CHANNEL,
    name: 'Requests and invitations',
    importance: 'default',
    sound: `${MESSAGE_SOUND}.wav`,
    vibration: MESSAGE_VIBRATION,
    vibrates: true,
  },
  {
    id: OLD_CALL_CHANNEL,
    name: 'Calls (older sound)',
    importance: 'max',
    sound: 'default',
    vibration: [0, 400, 250, 400],
    vibrates: true,
    isPublic: true,
  },
  { id: OLD_MESSAGE_CHANNEL, name: 'Messages and check-ins (older sound)', importance: 'default', sound: 'default' },
];

/** Makes the app's notification channels. The phone's settings list them in this order. */
export async function readyChannels(): Promise<void> {
  for (const channel of channels) await notifications.setChannel(channel);
}
