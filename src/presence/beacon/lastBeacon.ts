import { ask } from '@/backend/client/ask';
import { reported } from '@/backend/client/report';
import { serverClock } from '@/backend/client/serverClock';
import { supabase } from '@/backend/client/supabase';
import { type Fields, fieldsIn, numberOf, oneOf, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import { storage } from '@/platform/kept/storage';
import { type LastExact, type Motion, MOTIONS } from '@/rooms/ledger/motion';
import { type LastBeacon, withServerPlaceAt } from './writePolicy';

const LAST = 'velmora.beacon.last';
const EXACT = 'velmora.beacon.exact';
const PAUSE = 'velmora.beacon.pause';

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
          isFine: stored.isFine === true,
        };
  return withServerPlaceAt(last, pastOf(server, now));
}

export async function readLastExact(now: number): Promise<LastExact | null> {
  const stored = await readStored(EXACT);
  const [lat, lng, at] = [numberOf(stored.lat), numberOf(stored.lng), pastOf(stored.at, now)];
  if (lat === null || lng === null || at === null) return null;
  return { lat, lng, at, motion: oneOf(MOTIONS, stored.motion), accuracy: numberOf(stored.accuracy) };
}

/** Keeps what was told, for the next capture to compare with. What the phone has no room for stays as it was. */
export async function storeBeacon(last: LastBeacon, exact: LastExact | null): Promise<void> {
  const write = (key: string, value: object) => storage.write(key, JSON.stringify(value)).catch(() => {});
  // Both at once: between the two somebody else could sign in.
  const writes = [write(LAST, last)];
  if (exact) {
    const { lat, lng, motion, at, accuracy } = exact;
    writes.push(write(EXACT, { lat, lng, motion, at, accuracy }));
  }
  await Promise.all(writes);
}

/** Nothing of one person's places is left for the next. */
export async function forgetBeacon(): Promise<void> {
  hint = NOBODY;
  await storage.remove(LAST, EXACT, PAUSE).catch(() => {});
}

/** Keeps until when the user has paused sharing, by the backend's clock: the app may be closed when that ends. */
export const notePause = (endsAt: Date): Promise<void> =>
  storage.write(PAUSE, String(endsAt.getTime() - serverClock.ahead())).catch(() => {});

/** When the last pause ended, for somebody who shares now. Where the phone was before that is told to nobody. */
export async function sharedFrom(now: number): Promise<number> {
  const end = Number(await storage.read(PAUSE).catch(() => null));
  if (end <= now) return end;
  await storage.write(PAUSE, String(now)).catch(() => {}); // lifted from another phone
  return now;
}

/** A clock that once ran ahead has left times that are still to come. They would hold up every new place until then. */
function pastOf(time: unknown, now: number): number | null {
  const at = numberOf(time);
  return at !== null && at <= now ? at : null;
}

async function readServerPlaceAt(): Promise<number> {
  const newest = supabase.from('beacons').select('captured_at').order('captured_at', { ascending: false }).limit(1);
  const [row] = await ask(newest);
  return timeOf(row?.captured_at) - serverClock.ahead();
}

const readStored = async (key: string): Promise<Fields> => fieldsIn(await storage.read(key).catch(() => null));
