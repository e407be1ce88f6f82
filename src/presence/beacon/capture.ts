import { ask } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { errorKind } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { inTime } from '@/backend/client/inTime';
import { serverClock } from '@/backend/client/serverClock';
import { supabase } from '@/backend/client/supabase';
import { battery } from '@/platform/device/battery';
import { location } from '@/platform/place/location';
import type { Fix } from '@/platform/place/location.types';
import { permissions } from '@/platform/device/permissions';
import { isRough, shouldWriteExact } from '@/rooms/ledger/motion';
import { beaconRows, exactPartOf } from './beaconRows';
import { notePause, readLastBeacon, readLastExact, setExactHint, sharedFrom, storeBeacon } from './lastBeacon';
import { readPauseOnce } from './lightCalls';
import { encodeCell } from './placeCells';
import {
  batteryPctOf,
  type BeaconOutcome,
  capturedAt,
  isWorse,
  type LastBeacon,
  placeLabelOf,
  type Reading,
  shouldWrite,
  staleFix,
} from './writePolicy';

type Options = {
  /** Tells also what is no news. */
  force?: boolean;
  /** Where the phone is, for a caller who was told; null when that was nothing. Otherwise the phone is asked. */
  fix?: Fix | null;
};

/** Indoors a phone can look for its place for minutes. */
const PATIENCE_MS = 5_000;

/**
 * Tells the user's rooms where the phone is and how full its battery, as far as each may know it and when it is worth
 * telling. Needs no screen. Never fails.
 */
export async function captureBeacon({ force = false, fix }: Options = {}): Promise<BeaconOutcome> {
  try {
    return await capture(force, fix);
  } catch (error) {
    report(error, 'beacon.capture');
    return 'failed';
  }
}

async function capture(force: boolean, given: Fix | null | undefined): Promise<BeaconOutcome> {
  const me = await currentUserId();
  if (!me) return 'signed-out';
  const pause = await readPauseOnce();
  if (pause?.endsAt && pause.endsAt.getTime() > Date.now()) {
    await notePause(pause.endsAt);
    return 'dark';
  }
  const memberships = await ask(supabase.from('memberships').select('id, share_exact').eq('user_id', me));
  if (memberships.length === 0) return 'no-circle';
  const isExact = memberships.some(({ share_exact }) => share_exact);

  const from = await sharedFrom(Date.now());
  const found = given === undefined ? await locateInTime(isExact, from, force) : given;
  if ((await currentUserId()) !== me) return 'signed-out'; // while the phone looked where it is
  const last = await readLastBeacon();
  const isNews = found && found.at >= from && !staleFix(last, found.at) && !isWorse(last, found);
  const fix = isNews ? found : null;
  const level = await battery.level().catch(() => null);
  const reading: Reading = { place: fix && (await placeOf(fix, last)), battery: batteryPctOf(level) };
  if (!reading.place && reading.battery === null) return 'unchanged';

  const now = Date.now();
  const lastExact = isExact ? await readLastExact(now) : null;
  const exact = isExact && fix ? exactPartOf(fix, lastExact, now) : null;
  setExactHint({ sharing: isExact, motion: exact?.motion ?? lastExact?.motion ?? null });
  const toldExact = exact && (force || shouldWriteExact(lastExact, exact, now)) ? exact : null;
  if (!force && !toldExact && !shouldWrite(last, reading, now)) return 'unchanged';

  const placeAt = capturedAt(reading, last, now, fix?.at ?? null);
  const rows = beaconRows(memberships, placeAt, reading, toldExact, now, serverClock.ahead());
  try {
    await ask(supabase.from('beacons').upsert(rows, { onConflict: 'member_id' }));
  } catch (error) {
    if (errorKind(error) === 'dark') return 'dark'; // since the phone began to look
    throw error;
  }
  // Somebody else may have signed in meanwhile, and nothing of this is theirs.
  if ((await currentUserId()) === me) {
    await storeBeacon(lastOf(reading, last, placeAt, fix, now), toldExact);
  }
  return 'written';
}

/** What comes later is told when it is there. */
async function locateInTime(isExact: boolean, from: number, force: boolean): Promise<Fix | null> {
  const looking = locate(isExact, from).catch(() => null);
  return inTime(looking, PATIENCE_MS).catch(() => {
    void looking.then((fix) => fix && captureBeacon({ force, fix }));
    return null;
  });
}

async function locate(isExact: boolean, from: number): Promise<Fix | null> {
  if (!(await permissions.read('location')).granted) return null;
  const known = await location.lastKnown(Math.min(isExact ? 60_000 : 600_000, Date.now() - from));
  return known ?? location.current(isExact ? 'high' : 'balanced');
}

/** Behind other apps a phone names no places. The name that the others see then stays for as long as it may be right. */
async function placeOf(fix: Fix, last: LastBeacon | null): Promise<Reading['place']> {
  const cell = encodeCell(fix.latitude, fix.longitude);
  if (!cell) return null;
  const named = placeLabelOf(await location.placeAt(fix).catch(() => null));
  return { cell, label: named ?? (cell === last?.cell ? last.label : null) ?? '' };
}

function lastOf(
  { place, battery: level }: Reading,
  last: LastBeacon | null,
  placeAt: number,
  fix: Fix | null,
  now: number,
): LastBeacon {
  return {
    cell: place?.cell ?? last?.cell ?? null,
    label: place?.label ?? last?.label ?? null,
    battery: level ?? last?.battery ?? null,
    at: now,
    placeAt: place ? placeAt : (last?.placeAt ?? null),
    isFine: place ? !isRough(fix?.accuracy) : last?.isFine,
  };
}
