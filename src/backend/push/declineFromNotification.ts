/*
 * Turns the data of a ring's notification into a decline: it notes the ring as finished on this
 * phone, then tells the room's ring channel. Without a signed-in user neither happens.
 */
import { relay } from '@/backend/client/channels';
import { report } from '@/backend/client/report';
import type { RingWire } from '@/backend/models/ring';
import { finishedRings } from './finishedRings';
import { currentSignIn } from './signIn';

/** Declines a ring from its notification, without a screen. Never fails. */
export async function declineFromNotification(data: unknown): Promise<void> {
  const { roomId, ringId, from, callKey }: Record<string, unknown> = Object(data);
  if (typeof roomId !== 'string' || typeof ringId !== 'string') return;
  try {
    const signIn = await currentSignIn();
    if (!signIn) return;
    const isKnown = typeof from === 'string' && typeof callKey === 'string';
    // Noted before the relay, so the ring counts as finished here even when sending the decline
    // fails.
    finishedRings.finish(ringId, isKnown ? { userId: from, callKey } : undefined);
    const decline: RingWire = { kind: 'decline', ringId, userId: signIn.userId, words: null };
    await relay(`ring:${roomId}`, 'ring', decline);
  } catch (error) {
    report(error, 'ring.declineHeadless');
  }
}
