import { report, reported } from '@/backend/client/report';
import { RING_FOR_MS } from '@/backend/models/ring';
import { notifications } from '@/platform/background/notifications';
import type { NativeRing } from '@/platform/sound/callWindow';
import { createTurns } from '@/turns';
import { CALL_CHANNEL } from './channels';
import { POSTED, type RawPush, senderOf } from './pushData';

/*
 * Rings among the phone's notifications, where the phone has no ring screen. A push shows one there, and so does the app
 * when it goes behind another while it rings. Word that the call was missed then stands in the same place.
 */

const placeOf = (ringId: unknown) => `call-${ringId}`;
const inTurn = createTurns();

/** Shows a ring as its push does, unless something of it is there already. */
export function showRing({ ringId, from, who = 'Velmora', line = 'is calling you', ...ring }: NativeRing): void {
  if (!ringId) return;
  const id = placeOf(ringId);
  inTurn(async () => {
    if ((await notifications.shown()).some((shown) => shown.id === id)) return;
    const data = { ...ring, ringId, sender: from, who, line, style: POSTED };
    await notifications.post({ id, channel: CALL_CHANNEL, title: who, body: line, data });
  }).catch(reported('ring.notice'));
}

async function clear(isOver: (ring: { at: number; data: RawPush }) => boolean) {
  try {
    for (const shown of await notifications.shown()) {
      if (shown.data.kind === 'call' && isOver(shown)) await notifications.dismiss(shown.id);
    }
  } catch (error) {
    report(error, 'ring.clearNotice');
  }
}

/** Takes somebody's ring away. Word that it was missed stays. */
export const clearRing = (ringId: string, userId: string) =>
  inTurn(() => clear(({ data }) => data.ringId === ringId && senderOf(data) === userId));

/** Takes away what rang while nobody could say that it was over. */
export const clearOldRings = () => inTurn(() => clear(({ at }) => at < Date.now() - RING_FOR_MS));
