import type { Row } from '@/backend/models/rows';
import type { Fix } from '@/platform/place/location.types';
import { EXACT_TTL_MS } from '@/rooms/ledger/exactFix';
import { headingOf, type LastExact, type Motion, motionOf, type PhoneFix, speedOf } from '@/rooms/ledger/motion';
import type { Reading } from './writePolicy';

const LEAST_ACCURATE_M = 100_000;

/** A fix as those see it who may know the exact place. */
type ExactPart = PhoneFix & { motion: Motion | null };

export function exactPartOf(fix: Fix, previous: LastExact | null, now: number): ExactPart {
  const { latitude: lat, longitude: lng, accuracy, heading } = fix;
  const found: PhoneFix = { lat, lng, at: Math.min(fix.at, now), accuracy, speed: fix.speed, heading };
  const speed = speedOf(found, previous);
  return { ...found, speed, motion: motionOf(speed) };
}

/**
 * What each of the user's memberships is told. What is not known is left out, and stays there as it was. Times are the
 * phone's, whose clock the backend's is `ahead` of.
 */
export function beaconRows(
  memberships: readonly Pick<Row<'memberships'>, 'id' | 'share_exact'>[],
  placeAt: number,
  { place, battery }: Reading,
  exact: ExactPart | null,
  now: number,
  ahead = 0,
) {
  const told = {
    captured_at: isoOf(placeAt + ahead),
    ...(place && { place_label: place.label || null, place_kind: 'neighbourhood' as const, geohash6: place.cell }),
    ...(battery !== null && { battery_pct: battery }),
  };
  const toldExactly = exact && exactColumns(exact, now, ahead);
  return memberships.map(({ id, share_exact }) => ({ member_id: id, ...told, ...(share_exact && toldExactly) }));
}

const exactColumns = ({ lat, lng, accuracy, speed, heading, motion, at }: ExactPart, now: number, ahead: number) => ({
  exact_lat: lat,
  exact_lng: lng,
  exact_accuracy_m: accuracy === null ? null : Math.min(Math.max(accuracy, 0), LEAST_ACCURATE_M),
  exact_speed_mps: speed,
  exact_heading_deg: headingOf(heading),
  exact_motion: motion,
  exact_at: isoOf(at + ahead),
  exact_expires_at: isoOf(now + EXACT_TTL_MS + ahead),
});

const isoOf = (time: number): string => new Date(time).toISOString();
