import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import {
  CHECK_IN_ORDER,
  type Flare,
  FLARE_ANSWERS,
  type FlareKind,
  flareOf,
  type FlareResult,
} from '@/backend/models/checkIns';
import { oneOf } from '@/backend/models/fields';
import { wake } from '@/backend/push/wake';
import { createIds } from './storeOnce';

/** A room's latest check-ins, newest first. */
export async function readFlares(roomId: string): Promise<Flare[]> {
  const flares = supabase.from('flares').select('id, kind, from_member, to_member, answer, answered_at, created_at');
  const latest = flares.eq('constellation_id', roomId).order('created_at', { ascending: false }).limit(200);
  return (await ask(latest)).map(flareOf).filter((flare) => flare !== null);
}

/** Answers a check-in with one of its kind's fixed answers. The first answer stays; a later one changes nothing. */
export async function answerFlare(flareId: string, kind: string, answer: string): Promise<void> {
  const known = oneOf(CHECK_IN_ORDER, kind);
  if (!known || !FLARE_ANSWERS[known].includes(answer)) throw new Error('Not one of the fixed answers.');
  const answered = { answer, answered_at: new Date().toISOString() };
  await ask(supabase.from('flares').update(answered).eq('id', flareId).is('answered_at', null));
}

type FlareTarget = { memberId: string; name: string; userId?: string | null };

/**
 * Sends a check-in to several members at once, and tells what became of each. Never fails. Whoever lets the user try again
 * gives the same `withId`: often only the answer was lost.
 */
export const sendFlares = (
  roomId: string,
  _myMemberId: string,
  kind: FlareKind,
  title: string,
  targets: readonly FlareTarget[],
  withId = createIds(),
): Promise<FlareResult[]> => Promise.all(targets.map((target) => sendFlare(roomId, kind, title, target, withId)));

async function sendFlare(
  roomId: string,
  kind: FlareKind,
  title: string,
  { memberId, name, userId }: FlareTarget,
  withId: ReturnType<typeof createIds>,
): Promise<FlareResult> {
  const body = `${title} · to ${name}`;
  const flare = { p_constellation: roomId, p_to_member: memberId, p_kind: kind, p_body: body };
  try {
    await withId(`${memberId} ${kind}`, (id) => ask(supabase.rpc('send_flare', { ...flare, p_id: id })));
  } catch (error) {
    const { message } = error as Error;
    return { memberId, ok: false, why: message.includes('flare_budget_exhausted') ? 'budget' : 'error', message };
  }
  if (userId) void wake({ kind: 'flare', roomId, to: [userId] });
  return { memberId, ok: true };
}
