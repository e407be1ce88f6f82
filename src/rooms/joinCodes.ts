import { ask, BackendError } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { joinRefusalOf } from './joinRefusal';
import type { JoinResult, Layer } from './room';
import { setMyLayer } from './sharing';

/** What somebody agrees to share in a room before they are in it. */
export type JoinConsent = Record<Extract<Layer, 'place' | 'glow' | 'activity' | 'battery'>, boolean>;

export const consentArgs = ({ place, glow, activity, battery }: JoinConsent) => ({
  p_place: place,
  p_glow: glow,
  p_activity: activity,
  p_battery: battery,
});

/** The code by which others can ask to join a room. It changes every few minutes. */
export const roomCode = (roomId: string): Promise<string> =>
  ask(supabase.rpc('constellation_code', { p_constellation: roomId }));

/** Lets in by code whoever is invited or already there. Everybody else has to ask. */
export async function joinRoom(code: string, layers: JoinConsent): Promise<JoinResult> {
  try {
    const joined = await ask(supabase.rpc('join_with_consent', { p_code: code, ...consentArgs(layers) }).single());
    return { ok: true, id: joined.constellation_id, already: Boolean(joined.already) };
  } catch (error) {
    if (!(error instanceof BackendError)) throw error;
    return error.code === 'PGRST202' ? joinOlderWay(code, layers) : refusalBy(error);
  }
}

const refusalBy = (error: BackendError): JoinResult => ({
  ok: false,
  why: joinRefusalOf(error.message, error.code),
  error,
});

/** What older backends have. It begins with choices of its own: all but the battery. */
const OLD_NAME = 'join_with_code' as 'constellation_code';

async function joinOlderWay(code: string, layers: JoinConsent): Promise<JoinResult> {
  let id: string;
  try {
    id = await ask(supabase.rpc(OLD_NAME, { p_code: code } as never));
  } catch (error) {
    if (!(error instanceof BackendError)) throw error;
    return refusalBy(error);
  }
  for (const layer of ['place', 'glow', 'activity'] as const) {
    if (!layers[layer]) await setMyLayer(id, layer, false);
  }
  if (layers.battery) await setMyLayer(id, 'battery', true);
  return { ok: true, id, already: false };
}
