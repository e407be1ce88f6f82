import { numberOf, oneOf, type RawAnswer, textOf, timeTextOf } from '@/backend/models/fields';
import { type Motion, MOTIONS } from './motion';
import { clockOf, timeOf } from '@/backend/models/time';

/** Where exactly somebody is, while they share it. */
export type ExactFix = {
  lat: number;
  lng: number;
  accuracyM: number | null;
  speedMps: number | null;
  headingDeg: number | null;
  motion: Motion | null;
  fixedAt: string;
  expiresAt: string;
};

/** A written fix is shown for this long after the capture that wrote it. */
export const EXACT_TTL_MS = 43_200_000;
/** An older fix is told in the past tense. */
const PRESENT_TENSE_MS = 300_000;

/** A row of `constellation_exact`; null when it doesn't say whose fix it is, where or from when. */
export function exactFixOf(row: RawAnswer<'constellation_exact'>): { memberId: string; fix: ExactFix } | null {
  const memberId = textOf(row.member_id);
  const lat = numberOf(row.lat);
  const lng = numberOf(row.lng);
  const fixedAt = timeTextOf(row.fixed_at);
  const expiresAt = timeTextOf(row.expires_at);
  if (memberId === null || lat === null || lng === null || fixedAt === null || expiresAt === null) return null;
  const accuracyM = numberOf(row.accuracy_m);
  const speedMps = numberOf(row.speed_mps);
  const headingDeg = numberOf(row.heading_deg);
  const motion = oneOf(MOTIONS, row.motion);
  return { memberId, fix: { lat, lng, accuracyM, speedMps, headingDeg, motion, fixedAt, expiresAt } };
}

export const isLive = ({ expiresAt }: ExactFix, now = Date.now()): boolean => timeOf(expiresAt) > now;

/** How somebody moves, as in "Maya is driving, 48 km/h". */
export function movementLine(name: string, { motion, speedMps, fixedAt }: ExactFix, now = Date.now()): string | null {
  if (!motion) return null;
  const isPast = now - timeOf(fixedAt) > PRESENT_TENSE_MS;
  if (motion === 'still') return isPast ? `${name} wasn't moving at ${clockOf(fixedAt)}` : `${name} isn't moving`;
  const kmh = motion === 'driving' || motion === 'cycling' ? Math.round((speedMps ?? 0) * 3.6) : 0;
  const speed = kmh > 0 ? `, ${kmh} km/h` : '';
  return isPast ? `${name} was ${motion}${speed}, at ${clockOf(fixedAt)}` : `${name} is ${motion}${speed}`;
}

export function updatedLine(fixedAt: string, now = Date.now()): string {
  const minutes = Math.floor((now - timeOf(fixedAt)) / 60_000);
  const line = `Updated ${clockOf(fixedAt)}`;
  if (!(minutes >= 1)) return line;
  return minutes < 60 ? `${line}, ${minutes} min ago` : `${line}, ${Math.floor(minutes / 60)} h ago`;
}

/** A distance between exact points, which may be told more finely than one between cells. */
export const formatExactDistance = (metres: number | null): string | null =>
  metres === null || !Number.isFinite(metres) || metres < 0 ? null : distanceText(metres);

export function distanceText(metres: number): string {
  if (metres < 1000) return `${Math.max(10, Math.round(metres / 10) * 10)} m`;
  const km = metres / 1000;
  return km < 100 ? `${km.toFixed(1)} km` : `${Math.round(km)} km`;
}
