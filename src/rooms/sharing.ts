import { ask } from '@/backend/client/ask';
import { currentUserId, myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { type BatteryMode, batteryModeOf } from './ledger/presence';
import { type Layer, LAYER_COLUMN, type LayerChoice, type MemberChoice, toLayerChoice, toMemberChoice } from './room';
import { isDirect } from './roomKinds';
import type { Row } from '@/backend/models/rows';
import { privateLine } from '@/backend/realtime/privateLine';
import { beaconTopic, inboxTopic } from '@/backend/realtime/topics';

/** What each member shares in a room, by their membership. */
export async function readMemberChoices(roomId: string): Promise<Map<string, MemberChoice>> {
  const columns = 'id, share_place, share_glow, share_activity, share_battery, battery_when_low, share_exact';
  const rows = await ask(supabase.from('memberships').select(columns).eq('constellation_id', roomId));
  return new Map(rows.map((row) => [row.id, toMemberChoice(row)]));
}

/** Hears that somebody's presence or sharing in a room has changed, until the returned function is called. */
export const onBeaconChange = (roomId: string, me: string, callback: () => void): (() => void) =>
  privateLine(inboxTopic(beaconTopic(roomId), me), 'beacon_changed', () => callback()).close;

/** What the user shares in each of their rooms. */
export async function readMyLayers(): Promise<LayerChoice[]> {
  const me = await currentUserId();
  if (!me) return [];
  const columns =
    'constellation_id, share_place, share_glow, share_activity, share_battery, share_photo, blur_at_home, share_exact';
  return (await ask(supabase.from('memberships').select(columns).eq('user_id', me))).map(toLayerChoice);
}

export async function setMyLayer(roomId: string, layer: Layer, on: boolean): Promise<void> {
  const me = await myUserId();
  const choice: Partial<Row<'memberships'>> = { [LAYER_COLUMN[layer]]: on };
  const mine = supabase.from('memberships').update(choice).eq('user_id', me);
  const changed = await ask(mine.eq('constellation_id', roomId).select('id'));
  if (changed.length === 0) throw new Error('That layer was not changed.');
}

/*
 * What the user chooses for all rooms at once is still kept with each membership.
 */

/**
 * When the user's battery is shown; null when that differs between their rooms. One-to-one chats begin without it, so
 * they count only for somebody who has nothing else.
 */
export async function readBatteryMode(): Promise<BatteryMode | null> {
  const me = await currentUserId();
  if (!me) return null;
  const columns = 'share_battery, battery_when_low, constellations(kind)';
  const rows = await ask(supabase.from('memberships').select(columns).eq('user_id', me));
  const inCircles = rows.filter((row) => !isDirect(row.constellations));
  const counted = inCircles.length > 0 ? inCircles : rows;
  const modes = counted.map((row) => batteryModeOf(row.share_battery, row.battery_when_low));
  const [mode = null, ...others] = new Set(modes);
  return others.length === 0 ? mode : null;
}

export async function setBatteryMode(mode: BatteryMode): Promise<void> {
  const me = await myUserId();
  const choice = { share_battery: mode !== 'never', battery_when_low: mode === 'low' };
  const changed = await ask(supabase.from('memberships').update(choice).eq('user_id', me).select('id'));
  if (changed.length === 0) throw new Error('That was not changed.');
}

/** Whether others get only a wide area while the user is at home. */
export async function setBlurAtHome(on: boolean): Promise<void> {
  const me = await myUserId();
  await ask(supabase.from('memberships').update({ blur_at_home: on }).eq('user_id', me));
}

/** Whether all rooms keep the user's history; null when there are none. */
export async function readKeepHistory(): Promise<boolean | null> {
  const me = await currentUserId();
  if (!me) return null;
  const rows = await ask(supabase.from('memberships').select('keep_history').eq('user_id', me));
  return rows.length > 0 ? rows.every((row) => row.keep_history) : null;
}

export async function setKeepHistory(keep: boolean): Promise<void> {
  const me = await myUserId();
  await ask(supabase.from('memberships').update({ keep_history: keep }).eq('user_id', me));
}
