import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { location } from '@/platform/place/location';
import { permissions } from '@/platform/device/permissions';
import { readExact } from '@/rooms/ledger/presenceData';
import { createHcConsent } from './hcConsent';
import { createFixSender, createHereNow } from './hcPlace';
import { type HcState, stateOf } from './hotColdRules';

type HotColdChoice = { meHides: boolean; /** In metres. */ radius: number };

/** Answers the new game's id. */
export const startHotCold = (roomId: string, { meHides, radius }: HotColdChoice): Promise<string> =>
  ask(supabase.rpc('start_hotcold', { p_room: roomId, p_me_hides: meHides, p_radius: radius }));

export const hcState = async (gameId: string): Promise<HcState> =>
  stateOf(await ask(supabase.rpc('hc_state', { p_game: gameId })));

export const hcPing = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('hc_ping', { p_game: gameId })));

/** Says that the user has found the hider. */
export const hcFound = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('hc_found', { p_game: gameId })));

/** The hider's answer to the seat, from 1, that says so. */
export const hcConfirm = async (gameId: string, seat: number, yes: boolean): Promise<void> =>
  void (await ask(supabase.rpc('hc_confirm', { p_game: gameId, p_seat: seat, p_yes: yes })));

export const hcGiveUp = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('hc_give_up', { p_game: gameId })));

/** Whether the app may know where the phone is; asks where the system still allows it. */
export async function askForLocation(): Promise<boolean> {
  const { granted, mayAsk } = await permissions.read('location');
  return granted || (mayAsk && (await permissions.ask('location')).granted);
}

/** How well the app may know where the phone is. It asks for exact places where it `asks` and the system allows that. */
export async function placeAccess(asks: boolean): Promise<'exact' | 'rough' | 'off'> {
  let access = await permissions.read('location');
  if (asks && access.mayAsk && (!access.granted || access.isRough)) access = await permissions.ask('location');
  if (!access.granted) return 'off';
  return access.isRough ? 'rough' : 'exact';
}

export const sendFixes = createFixSender({
  watch: location.watch,
  send: (gameId, { latitude, longitude, accuracy }) =>
    ask(supabase.rpc('hc_fix', { p_game: gameId, p_lat: latitude, p_lng: longitude, p_accuracy: accuracy })),
});

export const hereNow = createHereNow({
  access: () => permissions.read('location'),
  lastKnown: location.lastKnown,
  current: location.current,
  placeAt: location.placeAt,
  readExact,
});

/** Whether the user shares their place in a game. `carryHcConsent` keeps their yes for the room's next one. */
export const { give: giveHcConsent, carry: carryHcConsent, has: hasHcConsent } = createHcConsent(Date.now);
