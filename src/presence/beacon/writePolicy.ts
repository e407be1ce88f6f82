import { cutText } from '@/cutText';
import type { Fix, Place } from '@/platform/place/location.types';
import { isRough } from '@/rooms/ledger/motion';

/*
 * What of a phone's readings is worth telling. Times are milliseconds since 1970.
 */

/** What the phone has told last. */
export type LastBeacon = {
  cell: string | null;
  /** Empty when the place has no name. */
  label: string | null;
  battery: number | null;
  /** When it was told; null when that can't be said any more. */
  at: number | null;
  /** From when the place is. */
  placeAt: number | null;
  /** Whether it is known to be right about the neighbourhood. */
  isFine?: boolean;
};

export type Reading = { place: { cell: string; label: string } | null; battery: number | null };

/** What became of a capture. "dark": the user has paused sharing. */
export type BeaconOutcome = 'signed-out' | 'dark' | 'no-circle' | 'unchanged' | 'written' | 'failed';

/** While captures run, the others hear this often at least. */
export const REFRESH_MS = 900_000;
/** After that even a rough place says more. */
const FINE_FOR_MS = 1_800_000;
/** The longest name of a place that the backend takes. */
const LABEL_MAX = 48;

const BATTERY_STEP = 5;
const BATTERY_MARKS = [20, 10];

export function shouldWrite(last: LastBeacon | null, { place, battery }: Reading, now: number): boolean {
  if (!last || last.at === null || now - last.at >= REFRESH_MS) return true;
  if (place && (place.cell !== last.cell || place.label !== last.label)) return true;
  if (battery === null) return false;
  const before = last.battery;
  if (before === null || Math.abs(battery - before) >= BATTERY_STEP) return true;
  return BATTERY_MARKS.some((mark) => battery > mark !== before > mark);
}

/** Whether a fix is older than the place that the others know already. */
export const staleFix = (last: LastBeacon | null, fixAt: number): boolean => fixAt < (last?.placeAt ?? -Infinity);

/** Whether a fix is so rough that the place which the others know is the better one. */
export const isWorse = (last: LastBeacon | null, fix: Pick<Fix, 'accuracy' | 'at'>): boolean =>
  isRough(fix.accuracy) && last?.isFine === true && fix.at - (last.placeAt ?? 0) < FINE_FOR_MS;

/** What was told last, also when another phone or an earlier installation told it. */
export function withServerPlaceAt(last: LastBeacon | null, serverAt: number | null): LastBeacon | null {
  if (serverAt === null) return last;
  if (!last) return { cell: null, label: null, battery: null, at: serverAt, placeAt: serverAt };
  return serverAt > (last.placeAt ?? last.at ?? 0) ? { ...last, placeAt: serverAt } : last;
}

/** From when the place is that the others see after a write: a new battery level makes no place look fresh. */
export function capturedAt(reading: Reading, last: LastBeacon | null, now: number, fixAt: number | null): number {
  if (reading.place) return Math.min(fixAt ?? now, now);
  return last?.placeAt ?? last?.at ?? now;
}

/** The nearest name that a place has. */
export function placeLabelOf(place: Place | null | undefined): string | null {
  const names = [place?.district, place?.city, place?.subregion, place?.region].map((name) => name?.trim());
  const name = names.find(Boolean);
  return name ? cutText(name, LABEL_MAX).trimEnd() : null;
}

/** Whole percent, from a level between 0 and 1. */
export const batteryPctOf = (level: number | null): number | null =>
  level !== null && Number.isFinite(level) && level >= 0 ? Math.min(Math.round(level * 100), 100) : null;

/** Whether a capture has found that nothing may be captured. */
export const taskShouldStop = (outcome: BeaconOutcome): boolean => outcome === 'dark' || outcome === 'signed-out';
