import { relay } from '@/backend/client/channels';
import { report } from '@/backend/client/report';
import { storedSession } from '@/backend/client/supabase';
import type { RingWire } from '@/backend/models/ring';
import { finishedRings } from './finishedRings';

/** Declines a ring from its notification, without a screen. Never fails. */
export async function declineFromNotification(data: unknown): Promise<void> {
  const { roomId, ringId, from, callKey }: Record<string, unknown> = Object(data);
  if (typeof roomId !== 'string' || typeof ringId !== 'string') return;
  const isKnown = typeof from === 'string' && typeof callKey === 'string';
  try {
    const userId = (await storedSession())?.user.id; // told without a network, too: a declined ring must not come back
    if (!userId) return;
    finishedRings.finish(ringId, isKnown ? { userId: from, callKey } : undefined);
    const decline: RingWire = { kind: 'decline', ringId, userId, words: null };
    await relay(`ring:${roomId}`, 'ring', decline);
  } catch (error) {
    report(error, 'ring.declineHeadless');
  }
}

export const CALL_AWAKE_TASK = 'VelmoraCallAwake';

const held = new Set<() => void>();

/** Keeps the scripts running while the native side has a call: a phone stops them once no task is under way. */
export function callAwakeTask(): Promise<void> {
  return new Promise((resolve) => void held.add(resolve));
}

export function releaseCallAwake(): void {
  for (const release of held) release();
  held.clear();
}

export const heldCallAwake = () => held.size;
