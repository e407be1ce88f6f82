import { report } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import { supabase } from '@/backend/client/supabase';
import { fieldsOf, listOf, textOf } from '@/backend/models/fields';
import { config } from '@/platform/device/config';
import type { IceServer } from '@/platform/sound/webrtc.types';
import { inOrder, isRelay } from './iceOrder';

/** Credentials with less than this left are fetched anew, so that they outlast a call. */
const RENEW_BEFORE_S = 3_600;

type Relays = { servers: IceServer[]; expiresAt: number };

let relays: Relays | null = null;
let user = 0; // goes on with each person, whose credentials are their own

const secondsNow = () => serverNow() / 1000;

/** Fetches credentials for the relays, unless there are some that last. Never fails. */
export async function prefetchRelays(): Promise<void> {
  if (relays && relays.expiresAt - secondsNow() > RENEW_BEFORE_S) return;
  const asked = user;
  try {
    const { data, error } = await supabase.functions.invoke('turn-credentials');
    if (error) throw error;
    const { iceServers: answered, expiresAt } = fieldsOf(data);
    const servers = listOf(answered).flatMap(serverOf).filter(isRelay);
    if (asked !== user || servers.length === 0) return;
    relays = { servers, expiresAt: Number(expiresAt) || secondsNow() + RENEW_BEFORE_S };
  } catch (error) {
    report(error, 'turn-credentials');
  }
}

export function forgetRelays(): void {
  relays = null;
  user++;
}

/** What a new connection is made with, from what is at hand. */
export function iceServers(): IceServer[] {
  const { stunUrls } = config;
  const stun = stunUrls.length > 0 ? [{ urls: stunUrls }] : [];
  const fetched = relays && relays.expiresAt > secondsNow() ? relays.servers : null;
  return orderIceServers([...stun, ...(fetched ?? configured())]);
}

/** The same, after a look for fresh credentials. */
export async function watchIce(): Promise<IceServer[]> {
  await prefetchRelays();
  return iceServers();
}

/** First those that only tell an address, then the preferred relays, then the others. */
export const orderIceServers = (list: readonly IceServer[]): IceServer[] => inOrder(list, config.relayDomain);

function configured(): IceServer[] {
  const { turnUrls: urls, turnUsername: username, turnPassword: credential } = config;
  return urls.length > 0 && username && credential ? [{ urls, username, credential }] : [];
}

function serverOf(value: unknown): IceServer[] {
  const { urls, ...rest } = fieldsOf(value);
  const texts = (Array.isArray(urls) ? urls : [urls]).filter((url) => textOf(url) !== null);
  if (texts.length === 0) return [];
  const [username, credential] = [textOf(rest.username), textOf(rest.credential)];
  return [{ urls: texts, ...(username && credential && { username, credential }) }];
}
