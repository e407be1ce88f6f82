import { ask } from '@/backend/client/ask';
import { reported } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { type Fields, fieldsIn, numberOf, oneOf, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { storage } from '@/platform/storage';
import { type LastExact, type Motion, MOTIONS } from '@/rooms/ledger/motion';
import { type LastBeacon, withServerPlaceAt } from './writePolicy';

const LAST = 'velmora.beacon.last';
const EXACT = 'velmora.beacon.exact';

/** Whether the user shares their exact place with anybody, and how they move. It goes with the process. */
export type ExactHint = { sharing: boolean; motion: Motion | null };

const NOBODY: ExactHint = { sharing: false, motion: null };
let hint = NOBODY;

export const lastExactHint = (): ExactHint => hint;
export const setExactHint = (next: ExactHint): void => void (hint = next);

/** What the phone has told last, with the time of the newest place that the backend knows of. */
export async function readLastBeacon(now = Date.now()): Promise<LastBeacon | null> {
  const [stored, server] = await Promise.all([
    readStored(LAST),
    readServerPlaceAt().catch(reported('beacon.serverPlaceAt')),
  ]);
  const last =
    numberOf(stored.at) === null
      ? null
      : {
          cell: textOf(stored.cell),
          label: typeof stored.label === 'string' ? stored.label : null,
          battery: numberOf(stored.battery),
          at: pastOf(stored.at, now),
          placeAt: pastOf(stored.placeAt, now),
        };
  return withServerPlaceAt(last, pastOf(server, now));
}

export async function readLastExact(now: number): Promise<LastExact | null> {
  const stored = await readStored(EXACT);
  const [lat, lng, at] = [numberOf(stored.lat), numberOf(stored.lng), pastOf(stored.at, now)];
  return lat === null || lng === null || at === null ? null : { lat, lng, at, motion: oneOf(MOTIONS, stored.motion) };
}

/** Keeps what was told, for the next capture to compare with. What the phone has no room for stays as it was. */
export async function storeBeacon(last: LastBeacon, exact: LastExact | null): Promise<void> {
  const write = (key: string, value: object) => storage.write(key, JSON.stringify(value)).catch(() => {});
  // Both at once: between the two somebody else could sign in.
  const writes = [write(LAST, last)];
  if (exact) writes.push(write(EXACT, { lat: exact.lat, lng: exact.lng, motion: exact.motion, at: exact.at }));
  await Promise.all(writes);
}

/** Nothing of one person's places is left for the next. */
export async function forgetBeacon(): Promise<void> {
  hint = NOBODY;
  await storage.remove(LAST, EXACT).catch(() => {});
}

/** From when the last place is that the others know of. */
export async function lastPlaceAt(): Promise<number | null> {
  const last = await readLastBeacon();
  return last?.placeAt ?? last?.at ?? null;
}

/** A clock that once ran ahead has left times that are still to come. They would hold up every new place until then. */
function pastOf(time: unknown, now: number): number | null {
  const at = numberOf(time);
  return at !== null && at <= now ? at : null;
}

async function readServerPlaceAt(): Promise<number> {
  const newest = supabase.from('beacons').select('captured_at').order('captured_at', { ascending: false }).limit(1);
  const [row] = await ask(newest);
  return timeOf(row?.captured_at);
}

const readStored = async (key: string): Promise<Fields> => fieldsIn(await storage.read(key).catch(() => null));
